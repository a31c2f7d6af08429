/*
 * Shows hits as numbers that stay over a point in the world. SetDamage picks the EnemyDamageData
 * for the victim, and ShowDamage adds the hit to its running total and its list of latest hits.
 * OnLateFrame then follows the camera until the series times out, and resets and deactivates the
 * object.
 */
#include "game/ui/battle/world/damage/DamageCanvasManager.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/net/battle/CustomTypes.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(EnemyDamageData) {
  is.Fields<&EnemyDamageData::_totalDamage, &EnemyDamageData::_additionalDamageData>();
}
ENGINE_DESCRIBE(DamageCanvasManager) {
  is.Fields<&DamageCanvasManager::_enemyDamageData>();
}

namespace {

void WriteDamage(Text& text, int damage, bool isCritical) {
  constexpr Color kCritOutline = Color::FromBytes(0xF7, 0x0C, 0x1C, 0x80),
                  kNormalOutline = Color::FromBytes(0x1F, 0x20, 0x23, 0x80);
  text.SetText(Format("<color=#{0}>{1}</color>", isCritical ? "FFFFFF" : "DEC491", damage));
  text.GetComponent<Outline>()->SetColor(isCritical ? kCritOutline : kNormalOutline);
}

void PlayFromStart(Tween& tween) {
  tween.JumpTo(0);
  tween.PlayForward();
}

}  // namespace

void EnemyDamageData::ShowDamage(const Vec3& anchor, const battle::ShotTarget& hit) {
  const int damage = hit.HealthDamage + hit.EnergyDamage;
  const bool isCritical = hit.HitZone == PlayerHitZone::HEAD;
  Owner().SetActive(true);
  Owner().SetAsLastSibling();

  // Runs from the oldest text to the newest, so that each value is copied before it is
  // overwritten: 30, 20, 10 and a hit of 40 become 40, 30, 20. The outline is copied separately,
  // because only the fill colour is part of the text. The list needs at least one text.
  for (size_t i = _additionalDamageData.size() - 1; i > 0; --i) {
    const Text& newer = *_additionalDamageData[i - 1];
    _additionalDamageData[i]->SetText(newer.GetText());
    _additionalDamageData[i]->GetComponent<Outline>()->SetColor(newer.GetComponent<Outline>()->GetColor());
  }
  WriteDamage(*_additionalDamageData.front(), damage, isCritical);
  for (const Ref<Text>& text : _additionalDamageData) PlayFromStart(*text->GetComponent<TweenAlphaV3>());

  // The total is raised before it is written, and takes the colours of the latest hit.
  WriteDamage(*_totalDamage, totalDamage += damage, isCritical);
  TweenScaleV2& pop = *_totalDamage->GetComponent<TweenScaleV2>();
  pop.SetTo(Vec3::One() * (isCritical ? 1.5f : 1.1f));
  PlayFromStart(pop);
  PlayFromStart(*_totalDamage->GetComponent<TweenAlphaV3>());

  _worldTargetPosition = anchor + Vec3::Up() * VerticalOffset;
  _timeSinceLastHit = 0;
  UpdateLocalPoint();
}

void EnemyDamageData::Reset() {
  totalDamage = 0;
  // Without a position, UpdateLocalPoint leaves the object where it is. The timer runs on, so
  // OnLateFrame still deactivates it.
  _worldTargetPosition.reset();
  for (const Ref<Text>& text : _additionalDamageData) text->SetText({});
}

void EnemyDamageData::OnLateFrame() {
  _timeSinceLastHit += Time::Delta();
  if (_timeSinceLastHit < TotalDamageTimeout) return UpdateLocalPoint();
  Reset();
  Owner().SetActive(false);
}

void EnemyDamageData::UpdateLocalPoint() {
  const Camera* const eye = Camera::Main();
  if (!eye || !_worldTargetPosition) return;
  const Vec3 seen = eye->WorldToViewport(*_worldTargetPosition);
  const Vec2 canvas = UiRect::Of(*Owner().Parent()).Size();
  // The viewport runs from 0 to 1, the local position from the centre: 0.75 on a canvas 1920 wide
  // gives 480.
  Owner().SetLocalPosition({(seen.x - 0.5f) * canvas.x, (seen.y - 0.5f) * canvas.y, 0});
  // Hides the numbers while their point is behind the camera.
  GetComponent<CanvasGroup>()->SetAlpha(seen.z > 0 ? 1 : 0);
}

void DamageCanvasManager::SetDamage(const Vec3& anchor, const battle::ShotTarget& hit) {
  // A new victim gets the next object in the ring; after the last comes index 0 again. The old one
  // is reset on leaving, so each object starts its next series with a total of 0.
  if (std::exchange(_targetId, hit.TargetID) != hit.TargetID) {
    _enemyDamageData[_damageIndex]->Reset();
    _damageIndex = (_damageIndex + 1) % _enemyDamageData.size();
  }
  _enemyDamageData[_damageIndex]->ShowDamage(anchor, hit);
}
