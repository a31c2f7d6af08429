#include "engine/effects/ParticleSystem.h"

#include <ranges>

#include "engine/base/Time.h"
#include "engine/effects/EffectTexture.h"
#include "engine/effects/QuadBatch.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Sweep.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

using Reach = ParticleSystem::Reach;

constexpr float kGroundReach = 30;        // metres; maximum distance to the ground
constexpr int kGroundLayers = 1;          // only the map, not fighters
constexpr float kGroundFadeShare = 0.2f;  // particles fade this close to the ground, as a fraction of their size
constexpr FloatRange kPlusMinusOne{-1, 1};

std::vector<const ParticleSystem*> activeSystems;

// Calls `isFound` for each system below the object until it returns true.
bool FindBelow(const SceneObject& object, const auto& isFound) {
  for (SceneObject& child : object.Children()) {
    ParticleSystem* const system = child.GetComponent<ParticleSystem>();
    if ((system && isFound(*system)) || FindBelow(child, isFound)) return true;
  }
  return false;
}

void PassDown(const SceneObject& object, Reach reach, void (ParticleSystem::*call)(Reach)) {
  if (reach == Reach::Alone) return;
  FindBelow(object, [call](ParticleSystem& system) { return (system.*call)(Reach::Alone), false; });
}

template <class T>
T ValueAtLife(const std::vector<T>& steps, float share, const T& otherwise) {
  if (steps.size() < 2) return steps.empty() ? otherwise : steps.front();
  const float place = share * static_cast<float>(steps.size() - 1);
  const size_t before = std::min(static_cast<size_t>(place), steps.size() - 2);
  return Lerp(steps[before], steps[before + 1], place - static_cast<float>(before));
}

// Returns a random direction with an angle to +z within `degrees`, evenly distributed over the sphere.
Vec3 PickDirection(const FloatRange& degrees) {
  const float z = FloatRange{std::cos(degrees.low * kDegToRad), std::cos(degrees.high * kDegToRad)}.Pick();
  const float around = kPlusMinusOne.Pick() * kPi, aside = std::sqrt(std::max(1 - z * z, 0.0f));
  return {std::cos(around) * aside, std::sin(around) * aside, z};
}

float MeanScale(const SceneObject& object) {
  const Vec3 scale = object.LossyScale();
  return (std::fabs(scale.x) + std::fabs(scale.y) + std::fabs(scale.z)) / 3;
}

}  // namespace

// --- playing

void ParticleSystem::Play(Reach reach) {
  if (!_isEmitting && IsActiveAndEnabled()) {
    _isEmitting = _isStopDue = true;
    _lastPosition.reset();
    SetPlayTime(0);
  }
  PassDown(Owner(), reach, &ParticleSystem::Play);
}

void ParticleSystem::Stop(Reach reach) {
  _isEmitting = false;
  PassDown(Owner(), reach, &ParticleSystem::Stop);
}

void ParticleSystem::Clear(Reach reach) {
  _particles.clear();
  PassDown(Owner(), reach, &ParticleSystem::Clear);
}

void ParticleSystem::StopAndClear(Reach reach) {
  Stop(reach);
  Clear(reach);
}

void ParticleSystem::Emit(int count) {
  if (!IsActiveAndEnabled()) return;
  FindGround(Owner().Position());
  for (int i = 0; i < std::min(count, most); ++i) AddParticle(Owner().Position(), 0);
}

bool ParticleSystem::IsAlive(Reach reach) const {
  if (_isEmitting || !_particles.empty()) return true;
  return reach == Reach::WithChildren &&
         FindBelow(Owner(), [](const ParticleSystem& system) { return system.IsAlive(Reach::Alone); });
}

Vec3 ParticleSystem::Middle() const {
  Vec3 sum;
  for (const Particle& particle : _particles) sum += InWorld(particle);
  return sum / static_cast<float>(_particles.size());
}

float ParticleSystem::LifeLeft() const {
  float left = 0;
  for (const Particle& particle : _particles) left = std::max(left, 1 - particle.age / particle.lifetime);
  return left;
}

void ParticleSystem::SetPlayTime(float seconds) {
  _time = Clamp(seconds, 0.0f, duration);
  _isBurstDue = seconds <= 0;
  _unemitted = 0;
}

void ParticleSystem::OnCreate() {
  _particles.reserve(Clamp(most, 0, 1024));
  Material& material = OwnMaterial();
  material.SetShader(isLight ? "Particle Additive TwoSided" : "Particle Transparent Lit TwoSided");
  material.SetFloat("_Crispness", crispness);
  material.SetFloat("_GroundFade", ground == ParticleGround::Fade ? size.high * kGroundFadeShare : 0);
}

void ParticleSystem::OnEnable() {
  Visual::OnEnable();
  activeSystems.push_back(this);
  if (playsOnWake) Play(Reach::Alone);
}

void ParticleSystem::OnDisable() {
  Visual::OnDisable();
  std::erase(activeSystems, this);
  StopAndClear(Reach::Alone);
  _isStopDue = false;
}

// --- updating in each frame

void ParticleSystem::OnLateFrame() {
  const float seconds = Time::Delta();
  ParticleSystem* const sub =
      subEmitter != this && subEmitter && subEmitter->IsActiveAndEnabled() ? subEmitter.Get() : nullptr;
  for (Particle& particle : _particles) {
    const int left = FloorToInt(particle.age * subRate);
    const Vec3 from = sub ? InWorld(particle) : Vec3();
    Move(particle, seconds);
    const int due = sub && particle.age < particle.lifetime ? FloorToInt(particle.age * subRate) - left : 0;
    for (int i = 1; i <= due; ++i) sub->AddParticle(Lerp(from, InWorld(particle), static_cast<float>(i) / due), 0);
  }
  std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
  // Emits new particles after the update, so that each is drawn at least once, however short its lifetime.
  if (_isEmitting) Run(seconds);

  if (!_isStopDue || IsAlive()) return;
  _isStopDue = false;
  const Ref<ParticleSystem> self = this;
  OnStopped();
  if (self && stopAction == ParticleStopAction::DisableObject && !IsAlive()) Owner().SetActive(false);
}

void ParticleSystem::Run(float seconds) {
  const Vec3 here = Owner().Position(), from = _lastPosition.value_or(here);
  if (std::exchange(_isBurstDue, false)) Emit(burst);
  if (!isLooping) seconds = Clamp(duration - _time, 0.0f, seconds);

  // Distribute the new particles along the object's path in this frame.
  const float wanted = rate * seconds + perMetre * Distance(from, here);
  const int count = std::min(FloorToInt(_unemitted + wanted), most);
  for (int i = 1; i <= count; ++i) {
    const float share = Clamp01((i - _unemitted) / wanted);
    AddParticle(Lerp(from, here, share), (1 - share) * seconds);
  }
  _unemitted = Repeat(_unemitted + wanted, 1);
  _lastPosition = here;

  _time += seconds;
  if (_time < duration && !Approximately(_time, duration)) return;
  _isEmitting = _isBurstDue = isLooping;
  _time = !isLooping ? duration : duration > 0 ? Clamp(_time - duration, 0.0f, duration) : 0;
}

void ParticleSystem::AddParticle(const Vec3& origin, float age) {
  if (ParticleCount() >= most) return;
  const float scale = scalesWithObject && !followsObject ? MeanScale(Owner()) : 1;
  const Vec3 inBall = PickDirection({0, 180}) * (radius * std::cbrt(FloatRange{0, 1}.Pick()));
  const Vec3 inBox = box * Vec3{kPlusMinusOne.Pick(), kPlusMinusOne.Pick(), kPlusMinusOne.Pick()} / 2;
  const Quat rotation = followsObject ? Quat() : Owner().Rotation();
  Particle particle{.position = (followsObject ? Vec3() : origin) + rotation * (inBall + inBox) * scale,
                    .velocity = rotation * PickDirection(spread) * (speed.Pick() * scale),
                    .color = startColor,
                    .age = 0,
                    .lifetime = std::max(lifetime.Pick(), 1e-3f),
                    .size = size.Pick() * scale,
                    .turn = turn.Pick(),
                    .spin = spin.Pick(),
                    .groundHeight = followsObject ? 0 : _groundHeight,
                    .variant = static_cast<int>(FloatRange{0, 840}.Pick())};
  Move(particle, age);
  _particles.push_back(particle);
}

void ParticleSystem::Move(Particle& particle, float seconds) const {
  constexpr Vec3 kBounceFactors{0.55f, -0.35f, 0.55f};
  const Vec3 before = particle.velocity;
  particle.age += seconds;
  particle.turn += particle.spin * seconds;
  particle.velocity += Physics::kGravity * (gravity * seconds);
  // Integrates the drag over the whole time step, so that the distance does not depend on the frame rate.
  const float kept = std::exp(-drag * seconds);
  particle.position += (before + particle.velocity) * (drag > 0 ? (1 - kept) / drag / 2 : seconds / 2);
  particle.velocity *= kept;

  const float lowest = particle.groundHeight + particle.size / 4;
  if (ground != ParticleGround::Bounce || particle.position.y > lowest || particle.velocity.y > 0) return;
  particle.position.y = lowest;
  particle.velocity = particle.velocity * kBounceFactors;
  particle.spin /= 2;
}

// Finds the height of the ground below `from`. The ray starts slightly in front and above, because an effect on a wall
// or floor is exactly at its surface.
void ParticleSystem::FindGround(const Vec3& from) {
  if (ground == ParticleGround::Ignore) return;
  const Ray down{from + (Owner().Forward() + Vec3::Up() * 2) * 0.1f, -Vec3::Up()};
  const RaycastHit hit = Physics::Raycast(down, kGroundReach, kGroundLayers, Triggers::Ignore);
  _groundHeight = hit ? hit.point.y : from.y - kGroundReach;
  if (ground == ParticleGround::Fade) _place = Mat4::TRS(Vec3::Up() * _groundHeight, {}, Vec3::One());
}

// --- drawing

float ParticleSystem::CurrentScale() const {
  return scalesWithObject && followsObject ? MeanScale(Owner()) : 1;
}

Vec3 ParticleSystem::InWorld(const Particle& particle) const {
  return followsObject ? Owner().Position() + Owner().TransformDirection(particle.position) * CurrentScale()
                       : particle.position;
}

float ParticleSystem::HalfSize(const Particle& particle) const {
  return particle.size * CurrentScale() * ValueAtLife(sizes, Clamp01(particle.age / particle.lifetime), 1.0f) / 2;
}

float ParticleSystem::Transmittance(const Vec3& from, const Vec3& to) {
  const Vec3 way = (to - from).Normalized();
  const float length = Distance(from, to);
  float transmittance = 1;
  for (const ParticleSystem* system : activeSystems) {
    if (system->isLight) continue;
    for (const Particle& particle : system->_particles) {
      const Vec3 place = system->InWorld(particle) - from;
      const float aside = Distance(place, way * Clamp(Dot(place, way), 0.0f, length)),
                  half = system->HalfSize(particle);
      if (aside >= half) continue;
      const float alpha =
          particle.color.a * ValueAtLife(system->alphas, Clamp01(particle.age / particle.lifetime), 1.0f);
      transmittance *= 1 - alpha * InverseLerp(half, half / 2, aside);
    }
  }
  return transmittance;
}

Texture* ParticleSystem::DrawnTexture() const {
  return picture ? picture->GetTexture() : nullptr;
}

Mesh* ParticleSystem::DrawnMesh() const {
  const Camera* const camera = _particles.empty() || !picture ? nullptr : Camera::Main();
  if (!camera) return nullptr;
  const Vec3 eye = camera->Owner().Position();
  const Quat frame = (facing == ParticleFacing::Object ? Owner() : camera->Owner()).Rotation();
  const Vec3 right = frame * Vec3::Right(), up = frame * Vec3::Up();

  QuadBatch quads(*picture);
  // Draw the newest particles first, behind the others, so that they emerge from inside the cloud.
  for (const Particle& particle : _particles | std::views::reverse) {
    const float life = Clamp01(particle.age / particle.lifetime);
    const Vec3 place = InWorld(particle);
    const Vec3 flight = facing != ParticleFacing::Flight ? Vec3()
                        : followsObject ? Owner().TransformDirection(particle.velocity) * CurrentScale()
                                        : particle.velocity;
    float half = std::max(HalfSize(particle), Distance(place, eye) * leastAngle * kDegToRad / 2);
    float length = flight.Length() * stretch;
    if (mostAngle > 0 || longestAngle > 0) {
      // A long streak may pass close to the camera although both of its ends are far away.
      const float distance = Distance(NearestOnSegment(eye, place, place + flight * stretch), eye);
      const float scale = std::max(distance - nearer, 0.0f) * kDegToRad;
      if (mostAngle > 0) half = std::min(half, scale * mostAngle / 2);
      if (longestAngle > 0) length = std::min(length, scale * longestAngle);
    }
    QuadBatch::Quad quad{.center = place,
                         .color = particle.color * ValueAtLife(colors, life, Color()),
                         .glow = ValueAtLife(glows, life, isLight ? 1.0f : 0.0f),
                         .variant = particle.variant};
    quad.color.a *= ValueAtLife(alphas, life, 1.0f);
    if (facing == ParticleFacing::Flight) {
      quad.up = flight.Normalized() * (half + length / 2);
      quad.right = Cross(flight, quad.center - eye).Normalized() * half;
      quad.center += quad.up;
    } else {
      const float cos = std::cos(particle.turn * kDegToRad) * half, sin = std::sin(particle.turn * kDegToRad) * half;
      quad.right = right * cos + up * sin;
      quad.up = up * cos - right * sin;
      // Fade out particles that are very close. Otherwise they would disappear suddenly as the camera enters them, and
      // they are the slowest to draw just before that.
      if (facing == ParticleFacing::Camera)
        quad.color.a *= InverseLerp(half * 0.4f, half * 0.9f, Distance(quad.center, eye));
    }
    if (nearer > 0) quad.center += (eye - quad.center).Normalized() * nearer;
    quad.center -= _place.Position();
    if (quad.color.a > 0) quads.Add(quad);
  }
  return quads.WriteTo(_mesh);
}

ENGINE_DESCRIBE(ParticleSystem) {
  using Self = ParticleSystem;
  is.Base<Visual>();
  is.Fields<&Self::duration, &Self::isLooping, &Self::playsOnWake, &Self::stopAction, &Self::burst, &Self::rate,
            &Self::perMetre, &Self::most>();
  is.Fields<&Self::radius, &Self::box, &Self::spread, &Self::lifetime, &Self::speed, &Self::size, &Self::turn,
            &Self::spin, &Self::startColor>();
  is.Fields<&Self::gravity, &Self::drag, &Self::ground, &Self::followsObject, &Self::scalesWithObject,
            &Self::subEmitter, &Self::subRate>();
  is.Fields<&Self::picture, &Self::facing, &Self::stretch, &Self::leastAngle, &Self::mostAngle, &Self::longestAngle,
            &Self::nearer, &Self::sizes, &Self::colors, &Self::alphas, &Self::glows, &Self::isLight,
            &Self::crispness>();
}

}  // namespace engine
