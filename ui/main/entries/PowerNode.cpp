/*
 * Both classes subscribe to the same TotalPower. The main screen's button shows the first value at
 * once and counts to later ones with a tween, whose steps go through ShowNumber and so keep
 * mShownPower equal to the number on screen. The window rebuilds its rows from the cell configs
 * whenever the total changes, because a row's share depends on it. A tap on a row goes through
 * OnToggle to the window's Toggle, which knows the other rows and folds them.
 */
#include "ui/main/entries/PowerNode.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/power/FightingPowerCellConfig.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/ViewParts.h"

// ---- the number ----

PowerNode::PowerNode() : MainEntryItem(HomeAndMap()) {}

void PowerNode::OnBind(Binder& node) {
    node("mSprPowerBG/mPowerSpr", mPowerIcon);
    node("mSprPowerBG/mPowerNumberText", mPower);
    node("mSprPowerBG/mPowerNumberText/Image", mChangeGlow);
}

void PowerNode::OnInitializeComponent() {
    Me().PowerModel.TotalPower.Subscribe({this, &PowerNode::UpdatePowerNumber}).AddTo(Disposables());
}

void PowerNode::OnPress() { Systems().Player()->ShowPlayerPowerView(); }

void PowerNode::UpdatePowerNumber(int64_t power) {
    constexpr double CHANGE_POWER_ANIMATION_DELAY = 0.5;  // seconds
    AnalyticsHelper::Instance().TriggerEventPower(power);
    // With nothing shown yet there is no number to count from, so the first value appears without
    // glow or clip.
    if (!mShownPower) return ShowNumber(power);
    const auto start = [this] {
        mChangeGlow->SetActive(true);
        Root()->Get<ClipPlayer>()->Play("PowerNodeUp");
    };
    // Two running tweens would both write the number, so the old one goes first. Stopped at 1400
    // on its way from 1000 to 2000, it leaves mShownPower at 1400, and a new value of 2500 is
    // counted to from there.
    if (mChangePowerAnimation) mChangePowerAnimation->Kill();
    const float seconds = Root()->Get<ClipPlayer>()->DefaultClip->Length;
    mChangePowerAnimation = Tween::Value<int64_t>(this, *mShownPower, power, seconds, {this, &PowerNode::ShowNumber});
    mChangePowerAnimation->SetDelay(CHANGE_POWER_ANIMATION_DELAY)
        ->OnStart({this, start})
        ->OnComplete({this, [this] { mChangeGlow->SetActive(false); }});
}

void PowerNode::ShowNumber(int64_t power) {
    mShownPower = power;  // a further change counts on from here
    mPower->SetText(NumberText(power, "N0"));
}

// ---- its sources ----

// One source, which unfolds into up to three ways to raise it.
class FightingInfoNewCell : public UIItem {
public:
    Callback<> OnToggle;

    void Refresh(const FightingPowerCellConfig& data, int64_t totalPower) {
        // The ways to raise it don't work on the battlefield of the single players' war.
        mHints = User().IsSinglePVP() ? decltype(mHints)() : data.SubCellConfigs;
        mName->SetText(Lang::GetString(data.Name));
        mValue->SetText(NumberText(data.PowerValue, "###,###"));  // empty for 0
        // A power of 250 in a total of 1000 gives 0.25, which P1 writes as a percentage with one
        // decimal. A total of 0 gives a share of 0 instead of a division by zero.
        const double share =
            totalPower > 0 ? static_cast<double>(data.PowerValue) / static_cast<double>(totalPower) : 0;
        mShare->SetText(Format("{0:P1}", share));
        mArrow->SetActive(!mHints.empty());
        // The prefab has a fixed set of three slots. With two hints, slots 0 and 1 are filled and
        // slot 2 is hidden; a fourth hint would have no slot.
        for (size_t i = 0; i < mSlots.size(); ++i) {
            mSlots[i]->SetActive(i < mHints.size());
            if (i >= mHints.size()) continue;
            mHintIcons[i]->SetHotImageId(mHints[i].SpriteName);
            mHintNames[i]->SetText(Lang::GetString(mHints[i].Name));
        }
        // Comes after mHints is set, which it reads. Whatever the row's state was, a refresh
        // leaves it folded.
        RefreshCellState(/*expand=*/false);
    }

    bool IsExpand() const { return mHintsPart->IsActive(); }

    void RefreshCellState(bool expand) {
        // The node's active flag is the only record of the state, and IsExpand reads it back, so
        // it must be set before the arrow is turned. A row without hints stays folded even when
        // asked to expand.
        mHintsPart->SetActive(expand && !mHints.empty());
        mArrow->SetLocalRotation(Quaternion::Euler(0, 0, IsExpand() ? -90 : 0));
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeTop", [this] {
            if (!mHints.empty()) OnToggle();
        });
        node("mNodeTop/m_Lbl_des", mName);
        node("mNodeTop/m_Lbl_value", mValue);
        node("mNodeTop/m_Lbl_percentage", mShare);
        node("mNodeTop/Fold/mSprArrow", mArrow);
        node("m_Node_Expand", mHintsPart);
        node("m_Node_Expand/Hints/m_rootNode{0}", mSlots, 3, &FightingInfoNewCell::OnHint);
        node("m_Node_Expand/Hints/m_rootNode{0}/m_node", mHintIcons, 3);
        node("m_Node_Expand/Hints/m_rootNode{0}/m_lbl", mHintNames, 3);
    }

    void OnHint(int index) {
        const FightEnhanceType type = mHints[index].SubType;
        UIManager::BackToUIMain();
        // A type without a jumper just leaves the player on the main screen.
        if (const std::optional<QuestJumper> jumper = QuestGoSpec::GetQuestJumperFromPlayerPower(type)) jumper->Goto();
    }

    std::vector<FightingPowerSubCellConfig> mHints;
    Ref<StyledText> mName, mValue, mShare;
    Ref<Node> mArrow, mHintsPart;
    RefList<Node> mSlots;
    RefList<UIHotImage> mHintIcons;
    RefList<StyledText> mHintNames;
};

void FightingInfoNewView::Open() { OpenAlert<FightingInfoNewView>()->Alert()->SetClickBGClose(true); }

void FightingInfoNewView::OnBind(Binder& node) { node("CellView/Viewport/Content", mRowsPlace); }

void FightingInfoNewView::OnInitializeComponent() {
    Me().PowerModel.TotalPower.Subscribe({this, &FightingInfoNewView::ShowView}).AddTo(Disposables());
}

void FightingInfoNewView::ShowView(int64_t totalPower) {
    const auto bind = [&](FightingInfoNewCell& row, const FightingPowerCellConfig& data) {
        row.Refresh(data, totalPower);
        row.OnToggle = {this, [this, row = &row] { Toggle(*row); }};
    };
    mRows = ShowItems<FightingInfoNewCell>(mRowsPlace, FightingPowerCellConfig::CellConfigs(), bind);
}

void FightingInfoNewView::Toggle(const FightingInfoNewCell& pressed) {
    // At most one row is open. IsExpand is read before the row changes: with A open, a tap on B
    // folds A and opens B, and a second tap on B folds it too.
    for (const Ref<FightingInfoNewCell>& row : mRows) row->RefreshCellState(row.Raw() == &pressed && !row->IsExpand());
}
