#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/effects/FloatRange.h"
#include "engine/render/Visual.h"

// This folder has what is drawn besides models: particles, decals, outlines and lens flares.

namespace engine {

class EffectTexture;

// Which way a particle's picture is turned: to the main camera, along its flight, or across its object's forward.
ENGINE_ENUM(ParticleFacing, uint8_t, Camera, Flight, Object);
// What particles do at the level of the ground below the place where they began.
ENGINE_ENUM(ParticleGround, uint8_t, Ignore, Fade, Bounce);
ENGINE_ENUM(ParticleStopAction, uint8_t, None, DisableObject);

// Sends out little pictures that fly, change and die, all drawn at one call. An effect is a few of these below one
// object: see assets/Effects/README.md. They move in the late frame, so that an effect may be played first and put in
// its place afterwards. An object that falls asleep loses its particles.
class ParticleSystem : public Visual {
 public:
  // Whether a call is also for the systems further down.
  enum class Reach { Alone, WithChildren };

  // --- playing
  // Begins a run, unless it is in one or asleep. Particles of an earlier run stay.
  void Play(Reach reach = Reach::WithChildren);
  // Ends the run; its particles live on.
  void Stop(Reach reach = Reach::WithChildren);
  void Clear(Reach reach = Reach::WithChildren);
  void StopAndClear(Reach reach = Reach::WithChildren);
  // So many at once, whether it is in a run or not.
  void Emit(int count);

  bool IsEmitting() const { return _isEmitting; }
  // In a run, or with particles.
  bool IsAlive(Reach reach = Reach::WithChildren) const;
  int ParticleCount() const { return static_cast<int>(_particles.size()); }
  // Of its particles in the world, and the greatest share of a life that one of them has left. It must have some.
  Vec3 Middle() const;
  float LifeLeft() const;
  // Seconds into the run, up to its duration. Back at 0, the burst comes again.
  float PlayTime() const { return _time; }
  void SetPlayTime(float seconds);

  // How much of a light comes through all clouds on its way: 1 in clear air. Roughly, by their particles' middles.
  static float Clearness(const Vec3& from, const Vec3& to);

  // When it and all below have died, before the stop action.
  Event<> OnStopped;

  // --- the run
  float duration = 0;  // seconds
  bool isLooping = false;
  bool playsOnWake = true;
  ParticleStopAction stopAction = ParticleStopAction::None;
  int burst = 0;       // particles at its start
  float rate = 0;      // particles a second
  float perMetre = 0;  // particles for each metre that the object moves
  int most = 64;       // alive at a time; more are not born

  // --- a particle's birth: anywhere within the ball and the box, flying about the object's forward
  float radius = 0;
  Vec3 box;
  FloatRange spread;  // degrees off the forward: up to 180 is all around, 90 alone a ring
  FloatRange lifetime{1}, speed, size{0.1f};
  FloatRange turn{0, 360}, spin;  // degrees, and degrees a second
  Color startColor;

  // --- its flight
  float gravity = 0;  // 1 falls like a stone, below 0 rises
  float drag = 0;     // how quickly it slows: it comes as far as its speed over this
  ParticleGround ground = ParticleGround::Ignore;
  bool followsObject = false;  // particles move and turn with the object; gravity and ground are then the object's own
  bool scalesWithObject = false;  // places, speeds and sizes
  // Each particle leaves `subRate` of that system's a second behind.
  Ref<ParticleSystem> subEmitter;
  float subRate = 0;

  // --- its look. A list is spread evenly over its life.
  Ref<EffectTexture> picture;
  ParticleFacing facing = ParticleFacing::Camera;
  float stretch = 0;          // facing its flight, it reaches as far ahead as it flies in these seconds
  float leastAngle = 0;       // degrees: however far away, a particle looks at least so wide
  float mostAngle = 0;        // degrees: however near, it looks no wider; 0 sets no limit
  float nearer = 0;           // metres by which it is drawn towards the eye, out of the body or wall that it is in
  std::vector<float> sizes;   // times its size
  std::vector<Color> colors;  // times its start colour
  std::vector<float> alphas;  // times that colour's
  std::vector<float> glows;   // light of its own; above 4 it shines around itself
  bool isLight = false;       // only its glow is added to what lies behind; else it covers that, lit by sun and sky
  float crispness = 0;        // as it fades, 0 grows thin all over and 1 is eaten away from its edge

  Mesh* DrawnMesh() const override;
  const Mat4& DrawnPlace() const override { return _place; }
  Texture* DrawnTexture() const override;
  void OnCreate() override;
  void OnEnable() override;
  void OnLateFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<ParticleSystem>& is);

 private:
  struct Particle {
    Vec3 position, velocity;
    Color color;
    float age, lifetime, size, turn, spin;
    float groundHeight;
    int variant;
  };

  void Run(float seconds);
  void AddParticle(const Vec3& origin, float age);
  void Move(Particle& particle, float seconds) const;
  float HalfSize(const Particle& particle) const;
  void FindGround(const Vec3& from);
  Vec3 InWorld(const Particle& particle) const;

  std::vector<Particle> _particles;  // the oldest first
  bool _isEmitting = false, _isBurstDue = false, _isStopDue = false;
  float _time = 0;
  float _owed = 0;                    // the part of a particle that the rates have left over
  std::optional<Vec3> _lastPosition;  // within this run
  float _groundHeight = 0;
  Mat4 _place;  // of the mesh: the world, lifted to the ground that it fades into
  mutable Mesh _mesh;
};

}  // namespace engine
