#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/effects/FloatRange.h"
#include "engine/render/Visual.h"

// This folder has visual effects: particles, decals, outlines and lens flares.

namespace engine {

class EffectTexture;

// The orientation of a particle's image: towards the main camera, along its velocity, or perpendicular to its object's
// forward axis.
ENGINE_ENUM(ParticleFacing, uint8_t, Camera, Flight, Object);
// What particles do at the height of the ground below their starting point.
ENGINE_ENUM(ParticleGround, uint8_t, Ignore, Fade, Bounce);
ENGINE_ENUM(ParticleStopAction, uint8_t, None, DisableObject);

// Emits small images that move, change and disappear. All images of a system are drawn in one call. An effect consists
// of several systems below one object, see assets/Effects/README.md. Particles are updated in OnLateFrame, so an effect
// may be positioned after it has started to play. They are removed when their object is deactivated.
class ParticleSystem : public Visual {
 public:
  // Whether a call also applies to the systems of all descendants.
  enum class Reach { Alone, WithChildren };

  // --- playing
  // Starts to emit particles. Ignored if it is already emitting, or inactive. Existing particles stay.
  void Play(Reach reach = Reach::WithChildren);
  // Stops emitting. Existing particles stay for the rest of their lifetime.
  void Stop(Reach reach = Reach::WithChildren);
  void Clear(Reach reach = Reach::WithChildren);
  void StopAndClear(Reach reach = Reach::WithChildren);
  // Emits `count` particles at once, even if the system is stopped.
  void Emit(int count);

  bool IsEmitting() const { return _isEmitting; }
  // Whether it is emitting or has particles left.
  bool IsAlive(Reach reach = Reach::WithChildren) const;
  int ParticleCount() const { return static_cast<int>(_particles.size()); }
  // Middle is the mean world position of the particles. LifeLeft is the longest remaining lifetime among them, as a
  // fraction from 0 to 1. Only valid while there are particles.
  Vec3 Middle() const;
  float LifeLeft() const;
  // Seconds since it started to emit, at most `duration`. Setting it to 0 repeats the burst.
  float PlayTime() const { return _time; }
  void SetPlayTime(float seconds);

  // The fraction of light that passes from one point to another through all clouds: 1 in clear air. Approximate,
  // because it treats the particles as balls.
  static float Transmittance(const Vec3& from, const Vec3& to);

  // Raised when neither this system nor its descendants have particles left, before the stop action.
  Event<> OnStopped;

  // --- emission
  float duration = 0;  // seconds
  bool isLooping = false;
  bool playsOnWake = true;
  ParticleStopAction stopAction = ParticleStopAction::None;
  int burst = 0;       // particles emitted at the start
  float rate = 0;      // particles per second
  float perMetre = 0;  // particles for each metre that the object moves
  int most = 64;       // maximum number of particles at the same time

  // --- start of a particle: a random offset within `radius`, plus one within `box`; it moves along the object's
  // forward axis
  float radius = 0;
  Vec3 box;
  FloatRange spread;  // degrees from the forward axis: [0, 180] is every direction, 90 a ring
  FloatRange lifetime{1}, speed, size{0.1f};
  FloatRange turn{0, 360}, spin;  // degrees, and degrees per second
  Color startColor;

  // --- movement
  float gravity = 0;  // factor of normal gravity; negative: the particles rise
  float drag = 0;     // air resistance: a particle travels `speed / drag` metres in total
  ParticleGround ground = ParticleGround::Ignore;
  bool followsObject = false;  // particles move and turn with the object; gravity and ground are relative to it
  // The object's scale also applies to positions, speeds and sizes: with `followsObject` its current scale, otherwise
  // the one that it had when the particle was emitted.
  bool scalesWithObject = false;
  // Each particle leaves a trail of `subRate` particles of `subEmitter` per second.
  Ref<ParticleSystem> subEmitter;
  float subRate = 0;

  // --- appearance. The values of a list are distributed evenly over the particle's lifetime.
  Ref<EffectTexture> picture;
  ParticleFacing facing = ParticleFacing::Camera;
  // With ParticleFacing::Flight: the image is longer by the distance that the particle flies in this many seconds.
  float stretch = 0;
  float leastAngle = 0;       // minimum size on the screen in degrees, however far away it is
  float mostAngle = 0;        // maximum size on the screen in degrees, however close it is; 0: no limit
  float longestAngle = 0;     // maximum size on the screen in degrees of the length that `stretch` adds; 0: no limit
  float nearer = 0;           // metres by which it is drawn closer to the camera, in front of a body or wall around it
  std::vector<float> sizes;   // factors of `size`
  std::vector<Color> colors;  // factors of `startColor`
  std::vector<float> alphas;  // factors of the colour's alpha
  std::vector<float> glows;   // emitted light; values above 4 cause bloom
  // True: its glow is added to the background. False: it covers the background, and is lit by sun and sky.
  bool isLight = false;
  float crispness = 0;  // how a particle fades out: 0: evenly, 1: from its edge inwards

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
  float CurrentScale() const;  // factor of all particles that follow the object
  Vec3 InWorld(const Particle& particle) const;

  std::vector<Particle> _particles;  // the oldest first
  bool _isEmitting = false, _isBurstDue = false, _isStopDue = false;
  float _time = 0;
  float _unemitted = 0;  // number of particles that are due, but less than one; added to those of the next frame
  // Position of the object in the previous frame; empty when the system starts to emit.
  std::optional<Vec3> _lastPosition;
  float _groundHeight = 0;
  // transform of the mesh: identity or, with ParticleGround::Fade, a translation to the height of the ground
  Mat4 _place;
  mutable Mesh _mesh;
};

}  // namespace engine
