/*
 * Plays one shot as a short sequence: the soldier moves down by the recoil, the fire goes out, and
 * he returns to his place.
 */
#include "activities/common/PlayShot.h"

#include "app/audio/UIPlayAudio.h"
#include "engine/anim/Tween.h"

void PlayShot(const Ref<Node>& soldier, Vector2 place, const Ref<Node>& fire) {
    constexpr float recoil = 50;
    constexpr double recoilSeconds = 0.1, returnSeconds = 0.2;
    const auto hideFire = [fire = fire.Raw()] { fire->SetActive(false); };
    // A shot that is cut short leaves him displaced, so he is put back before the new recoil
    // starts.
    Tween::KillAll(soldier);
    soldier->SetAnchoredPosition(place);
    fire->SetActive(true);
    Tween::Sequence()
        ->Append(Tween::MoveAnchoredAxis(soldier, 1, place.y - recoil, recoilSeconds))
        ->AppendCallback({fire, hideFire})
        ->Append(Tween::MoveAnchoredAxis(soldier, 1, place.y, returnSeconds));
    UIPlayAudio::sDoPlayAudio()("rts_infantry_attack1");
}
