/*
 * Runs small effects and timers for battle windows. Coins and tips are routines that hide their
 * node when done and put it on a list of spares, from which the next call draws before it clones
 * the template. The skill countdown and the time text instead poll a getter from OnUpdate.
 */
#include "towerdefence/game/ui/BattleControls.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"

namespace TD {
namespace {

// The parent counts only for a new copy; a spare keeps the one it has. Spares come back switched
// off, so the routine has to switch them on.
Ref<Node> SpareOrNew(RefList<Node>& spare, const Node& pattern, Ptr<Node> parent) {
    if (spare.empty()) return pattern.Clone(parent);
    Ref<Node> node = std::move(spare.back());
    spare.pop_back();
    return node;
}

}  // namespace

void FlyCoinCtrl::Play(Ptr<Node> uiParent, const Vector3& worldPos, Ptr<Camera> worldCamera, Vector2 targetPos,
                       Callback<> finishCall) {
    if (!IsOn()) return finishCall();
    StartRoutine(Fly(SpareOrNew(mSpareCoins, *m_Template, m_Template->Parent()),
                     Tool::WorldToUGUIPoint(uiParent, worldPos, worldCamera), targetPos, finishCall));
}

Routine FlyCoinCtrl::Fly(Ref<Node> coin, Vector2 start, Vector2 target, Callback<> finishCall) {
    coin->SetAnchoredPosition(start);
    coin->SetActive(true);
    co_await Wait::Seconds{m_DelayFly};

    // 1500 units at a speed of 1000 take 1.5 seconds. A speed of 0 gives 0 seconds: the loop is
    // skipped, and the coin jumps to the target.
    const double seconds = m_Speed > 0 ? Distance(start, target) / m_Speed : 0, began = Clock::GameTime();
    for (double passed = 0; passed < seconds; passed = Clock::GameTime() - began) {
        coin->SetAnchoredPosition(Lerp(start, target, static_cast<float>(passed / seconds)));
        co_await Wait::Frame();
    }
    coin->SetAnchoredPosition(target);
    co_await Wait::Seconds{m_DelayDisappear};

    coin->SetActive(false);
    mSpareCoins.push_back(coin);
    finishCall();
}

Ptr<Node> TipCtrl::AddTips(const std::string& content) {
    const Ref<Node> tip = SpareOrNew(mSpareTips, *m_TipTemplate, GetNode());
    tip->FindDeep("tip")->Get<Text>()->SetText(content);
    StartRoutine(Show(tip));
    return tip;
}

Routine TipCtrl::Show(Ref<Node> tip) {
    tip->SetActive(true);
    if (Ptr<ClipPlayer> clips = tip->Get<ClipPlayer>()) clips->Play("tip_up");
    co_await Wait::RealSeconds{m_AnimationTime};
    tip->SetActive(false);
    mSpareTips.push_back(tip);
}

void SkillCDCtrl::OnUpdate() {
    if (mState == CDState::Cooleddown) {
        // Reset before the callback, so that a StartPlay from within it isn't overwritten.
        mState = CDState::None;
        OnCDFinishCall(m_Slot);
    } else if (mState == CDState::InCooling && OnUpdateCDCall) {
        const int32_t ms = OnUpdateCDCall();
        if (ms < 1) mState = CDState::Cooleddown;
        // Rounded down: 2999 ms shows 2, and the last second shows 0 until the text is cleared.
        m_NumberTxt->SetText(ms < 1 ? "" : std::to_string(ms / 1000));
    }
}

void GameTimeCtrl::OnStart() { mLastUpdateTime = Clock::RealTime(); }

void GameTimeCtrl::OnUpdate() {
    if (!m_Text || !m_TextGetter || Clock::RealTime() - mLastUpdateTime < m_UpdateInterval) return;
    mLastUpdateTime = Clock::RealTime();
    m_Text->SetText(Format(m_TextFormat.empty() ? "{0}" : m_TextFormat, m_TextGetter() / 1000));
}

}  // namespace TD
