/*
 * Shows the qualifications of the current profession with their present and new effects, and lets
 * the player lock, unlock, replace or reset them. RequestQualificationPanelData asks the
 * controller for the data; that reply and the replies to the later commands lead to RefreshView,
 * which redraws the page from the controller. The state lives in the controller, and the page
 * remembers just the profession it last asked for. Lock, unlock and replace are sent after a
 * question, while a reset goes through the pool window, which checks the price before it sends.
 */
#include "player/profession/views/QualificationView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/items/views/ItemPriceButton.h"
#include "config/general/LordTables.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Join.h"
#include "player/PlayerSystem.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "ui/ViewParts.h"

namespace {

AgentQualificationController& Qualifications() { return Systems().Player()->AgentQualificationCtrl; }

// The page and the pool window both take the price from here, so their buttons agree. It is read
// from the controller at the time of the call.
ItemPrice ResetPrice() {
    return {.ItemId = Qualifications().QualificationItemId, .Count = Qualifications().QualificationItemCount};
}

class QualificationViewCell : public UIItem {
public:
    Callback<> OnLock, OnUnLock;
    void ShowInfo(const AgentQualificationInfo& info) {
        // IsUnlock and IsLock aren't opposites: the first tells whether the commander level has
        // opened the qualification, the second whether the player has locked its effect. Exactly
        // one of the three lock nodes is active for any mix of the two.
        const bool isOpen = info.IsUnlock();
        mOpenLock->SetActive(isOpen && !info.IsLock);
        mClosedLock->SetActive(isOpen && info.IsLock);
        mLevelLock->SetActive(!isOpen);
        mLevelLockText->SetActive(!isOpen);
        mTexts->SetActive(isOpen);
        mLevelLockText->SetText(Lang::GetString("agent_qualification_05",  // "Opens at commander level{0}"
                                                Format("<color=#FF0000FF>  {0}  </color>", info.UnLockLevel)));
        Show(mCurrentValue, info.CurEffectType, info.CurEffectValue, info.CurColor);
        Show(mNewValue, info.PreviewEffectType, info.PreviewEffectValue, info.PreColor);
    }

private:
    void OnBind(Binder& node) override {
        node("Texts", mTexts)("Texts/curQualiValueText", mCurrentValue);
        node("Texts/resetQualiValueText", mNewValue)("levelLockTipText", mLevelLockText);
        // Each shows how it is now: a press on the open lock closes it.
        node("btns/UnLockBtn", mOpenLock, [this] { OnLock(); })("btns/LockBtn", mClosedLock, [this] { OnUnLock(); });
        // Bound without a handler: a press does nothing until the level opens the qualification.
        node("btns/LevelLockBtn", mLevelLock);
    }

    // None_Effect leaves the label empty, which is how a qualification without a new effect looks.
    // The color is set in either case.
    static void Show(Ptr<StyledText> label, GameEffect effect, float value, int32_t quality) {
        label->SetText(effect == GameEffect::None_Effect ? "" : GameEffects().GetGameEffectNameAndValue(effect, value));
        label->SetColor(GameEffectSpec::QualityColor(quality));
    }

    Ref<Node> mTexts, mOpenLock, mClosedLock, mLevelLock;
    Ref<StyledText> mCurrentValue, mNewValue;
    Ref<UIRichText> mLevelLockText;
};

class QualificationAttrPoolCell : public UIItem {
public:
    void Binding(const Agent_Qualification_EffectConfigLine* entry) {
        mName->SetText(GameEffects().GetGameEffectName(static_cast<GameEffect>(entry->Effectid)));
        // The bounds are printed as they stand, with no factor of 100: a Min of 5 and a Max of
        // 12.5 give "(5.00%~12.50%)".
        mRange->SetText(Format("({0:F2}%~{1:F2}%)", static_cast<float>(entry->Min), static_cast<float>(entry->Max)));
    }

private:
    void OnBind(Binder& node) override { node("LblMsg1", mName)("LblMsg2", mRange); }

    Ref<StyledText> mName, mRange;
};

}  // namespace

// ---- the page ----

void QualificationView::OnBind(Binder& node) {
    node("mTopNode/mSprPoster", mPoster)("mTopNode/mBtnTip", &QualificationView::OnClickTips);
    node("mScrollContent", mRows)("mLblBuffEffect", mBuffEffect);
    node("mNodeBtns/mBtnReplace", &QualificationView::OnClickReplace);
    node("mNodeBtns/mBtnRefresh", mResetButton, &QualificationView::OnClickReset);
}

void QualificationView::RequestQualificationPanelData() {
    const Ptr<PlayerAgentInfo> agent = PlayerAgents().GetCurrentAgentInfo();
    // Nothing is asked without a current profession, or when the list is known and the profession
    // is still the same. After a change of profession the types differ, so a known list of the old
    // one doesn't stop the request.
    if (!agent || (agent->AgentType == mAgentType && Qualifications().IsListKnown())) return;
    mAgentType = agent->AgentType;
    mPoster->SetHotImageId(agent->Poster);
    Qualifications().SendQualificationPanelDataCmd({this, &QualificationView::RefreshView});
}

void QualificationView::RefreshView() {
    ShowBonus();
    mResetButton->SetPrice(ResetPrice());
    ShowRows<QualificationViewCell>(mRows, Qualifications().GetCurAgentQualificationList(),
                                    [this](QualificationViewCell& row, const Ref<AgentQualificationInfo>& info) {
                                        // Each handler captures the Ref by value and so holds on
                                        // to its own model, whatever list the controller has by
                                        // the time of the press.
                                        row.OnLock = {this, [this, info] { OnLock(*info); }};
                                        row.OnUnLock = {this, [this, info] { OnUnLock(*info); }};
                                        row.ShowInfo(*info);
                                    });
}

void QualificationView::ShowBonus() {
    constexpr GameEffect bonus = GameEffect::IMPROVE_PERCENT_GOLD_PROFESSION;
    const double value = Systems().BuffComputation()->SumAllGameEffect(bonus).GetSumValue_Double();
    // A sum of zero or less hides the label, and its old text is left as it was.
    mBuffEffect->SetActive(value > 0);
    if (value > 0) mBuffEffect->SetText(Lang::GetString(GameEffectSpec::GetNameWithValueByEffect(bonus), value));
}

void QualificationView::OnLock(const AgentQualificationInfo& info) {
    AgentQualificationController& all = Qualifications();
    // The count before this lock is also the index of its price. With prices 100, 200, 300 the
    // first lock (index 0) costs 100, and a fourth (index 3) is held at index 2 and costs 300. An
    // empty list has to be refused before that, since size() - 1 would wrap around to a huge
    // index.
    const int32_t locked = all.CurLockQualificationCount;
    // "One effect must stay open."
    if (all.TotalQualificationCount - locked == 1)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("agent_qualification_08")));
    // "You can't lock more than {0} effects."
    if (locked >= all.LockQualificationMaxCount || all.LockNeedGoldList.empty())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("agent_qualification_20", locked)));
    // Further locks cost as much as the last one in the list.
    const int32_t price = all.LockNeedGoldList[std::min<size_t>(locked, all.LockNeedGoldList.size() - 1)];
    // Only the id is copied. The question is answered after OnLock has returned, when the
    // reference to info may no longer hold.
    const auto lock = [this, id = info.QualificationId] {
        Qualifications().SendLockQualificationCmd(id, {this, &QualificationView::RefreshView});
    };
    // "Lock this effect for {0:N0} gold? Resets leave it alone then."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("agent_qualification_07", price), {this, lock});
}

// Unlocking checks no count and names no price; it only asks. The id is copied for the same reason
// as in OnLock.
void QualificationView::OnUnLock(const AgentQualificationInfo& info) {
    const auto unlock = [this, id = info.QualificationId] {
        Qualifications().SendUnLockQualificationCmd(id, {this, &QualificationView::RefreshView});
    };
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString(166146), {this, unlock});  // "Unlock this effect? The..."
}

void QualificationView::OnClickReplace() {
    if (!Qualifications().IsListKnown()) return void(UIManager::CreateConfirmAlert(Lang::GetString("locked")));
    // "There is nothing new to take over. Reset first."
    if (!Qualifications().HaveQualificationCanReplace)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("agent_qualification_15")));
    // The command names no qualification, so a single new effect can't be taken over from here.
    const auto replace = [this] {
        Qualifications().SendReplaceQualificationCmd({this, &QualificationView::RefreshView});
    };
    // "Take over all new effects? The present ones are lost."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("agent_qualification_04"), {this, replace});
}

void QualificationView::OnClickReset() {
    if (!Qualifications().IsListKnown()) return void(UIManager::CreateConfirmAlert(Lang::GetString("locked")));
    // This press sends nothing yet. The pool window gets RefreshView to call once the reset has
    // been answered.
    QualificationAttrPoolView::Open({this, &QualificationView::RefreshView});
}

void QualificationView::OnClickTips() {
    // The levels keep the list's order, and a level at which two qualifications open is listed
    // twice.
    std::vector<int32_t> levels;
    for (const Ref<AgentQualificationInfo>& info : Qualifications().GetCurAgentQualificationList())
        levels.push_back(info->UnLockLevel);
    // "Qualifications open at the commander levels {0}. A lock costs..."
    GameHelpSpec::ShowHelpTips(Lang::GetString("agent_qualification_25", Join(levels, Lang::Comma()),
                                               Join(Qualifications().LockNeedGoldList, Lang::Comma()),
                                               Qualifications().LockQualificationMaxCount));
}

// ---- the reset ----

void QualificationAttrPoolView::Open(Callback<> onReset) {
    const auto body = OpenAlert<QualificationAttrPoolView>();
    // A press beside the window closes it, even while a reset is waiting for its reply.
    body->Alert()->SetClickBGClose(true);
    body->mOnReset = std::move(onReset);
}

void QualificationAttrPoolView::OnBind(Binder& node) {
    node("ScrollView", mRows)("mBtnConfirm", mConfirmButton, &QualificationAttrPoolView::OnClickConfirm);
}

// Reads the pool and the price as the controller has them and requests nothing. The page opens
// this window only when the list is known.
void QualificationAttrPoolView::OnInitializeComponent() {
    ShowRows<QualificationAttrPoolCell>(mRows, Qualifications().GetCurQualificationPoolList());
    mConfirmButton->SetPrice(ResetPrice());
}

void QualificationAttrPoolView::OnClickConfirm() {
    // The question is asked only if the controller reports such an effect. Declining it closes
    // this window as well, not just the question.
    if (!Qualifications().GetHighLevelQualificationUnLock()) return ResetQualification();
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("agent_qualification_06"),  // "One of your best effects..."
                                           {this, &QualificationAttrPoolView::ResetQualification},
                                           {this, [this] { CloseAlert(); }});
}

// The page shows the reply even when this window has been closed by then.
void QualificationAttrPoolView::ResetQualification() {
    // The price is checked here, after the question, because both ways to a reset pass this point.
    // If the check fails, nothing is sent and the window stays open.
    if (!mConfirmButton->CheckPrice()) return;
    // The reply handler must not rely on this window: it has its own copy of the page's callback,
    // and the weak handle tells whether there is still a window to close.
    const auto onReset = [window = Weak<QualificationAttrPoolView>(this), refresh = mOnReset] {
        refresh();
        if (const auto open = window.Lock()) open->CloseAlert();
    };
    Qualifications().SendResetQualificationCmd(onReset);
}
