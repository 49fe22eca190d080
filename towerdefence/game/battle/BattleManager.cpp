/*
 * Keeps the current battle with its type, clock and pause flag, and drives it frame by frame. Init
 * makes the battle, UpdateRender advances it and Destroy ends it. Destroy has to come before the
 * next Init, which only replaces the battle and doesn't release the old one.
 */
#include "towerdefence/game/battle/BattleManager.h"

#include "engine/time/Clock.h"
#include "towerdefence/game/assets/TemplateComponents.h"
#include "towerdefence/game/battle/EliteBattle.h"
#include "towerdefence/game/battle/NormalBattle.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD::BattleManager {
namespace {

struct State {
    Ref<IBattle> battle;
    BattleType type = BattleType::None;
    PlayState play = PlayState::Play;
    float time = 0;
    uint64_t initFrame = 0;
    SceneObject effects;
};
Slot<State> state;

}  // namespace

void Init(BattleType battleType) {
    state->type = battleType;
    state->time = 0;
    state->play = PlayState::Play;  // a page that closed after the last battle's end may have paused it
    state->initFrame = Clock::FrameNumber();
    if (battleType == BattleType::Normal) state->battle = Make<NormalBattle>();
    if (battleType == BattleType::Elite) state->battle = Make<EliteBattle>();
    // Comes after type and battle are in place, so that whatever runs in it can already ask for
    // both.
    state->battle->OnCreate();
}

void Destroy() {
    if (const Ref<IBattle> battle = state->battle) Guard("the end of a battle", [&] { battle->OnRelease(); });
    state->battle = nullptr;
    state->type = BattleType::None;
    state->effects.Release();
    Play();
}

void UpdateRender() {
    // A long first frame must not end the battle's first waits, as its windows listen only from the next frame on.
    if (state->initFrame == Clock::FrameNumber()) return;
    const Ref<IBattle> battle = state->battle;
    if (battle && state->play == PlayState::Play) {
        state->time += static_cast<float>(Clock::FrameTime());
        battle->UpdateRender();
    }
    // The update may have ended this battle or begun another. Neither gets this call in the same
    // frame then.
    if (battle && battle == state->battle) battle->UpdateAny();
}

Ptr<IBattle> GetBattle() { return state->battle; }
BattleType GetBattleType() { return state->type; }

// UpdateAny goes on during a pause. Play only sets the flag back and doesn't start the towers'
// sounds again.
void Pause() {
    state->play = PlayState::Pause;
    Tower::ClearSounds();
}
void Play() { state->play = PlayState::Play; }
PlayState GetPlayState() { return state->play; }
float GetBattleTime() { return state->time; }
void Restart() { state->time = 0; }

void SwitchBattle() {
    if (state->battle) state->battle->SetVisiable(true);
    Tower::ShowTowerLevel(true);
}

Ref<Node> GetTemplate(const std::string& name, const Vector3& place) {
    // The pool is loaded with the first effect and kept until Destroy. Its effects are made under
    // its node, so they go when it is released. After a failed load the next call tries again.
    if (!state->effects)
        if (const Ref<Template> holder = ABLoader::LoadTemplate("effects/eff_holder.jpg"))
            state->effects.Adopt(holder->Clone(Main::GameMainObject()));
    const Ref<Node> effect = state->effects ? state->effects->Get<TemplatePool>()->GetTemplate(name) : nullptr;
    if (effect) effect->SetPosition(place);
    return effect;
}

}  // namespace TD::BattleManager
