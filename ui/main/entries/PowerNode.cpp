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
    node("mSprPowerBG/mPowerSpr", mPowerSpr);
    node("mSprPowerBG/mPowerNumberText", mPowerNumberText);
    node("mSprPowerBG/mPowerNumberText/Image", mImage);
}

void PowerNode::OnInitializeComponent() {
    Me().PowerModel.TotalPower.Subscribe({this, &PowerNode::UpdatePowerNumber}).AddTo(Disposables());
}

void PowerNode::OnPress() { Systems().Player()->ShowPlayerPowerView(); }

void PowerNode::UpdatePowerNumber(int64_t power) {
    constexpr double CHANGE_POWER_ANIMATION_DELAY = 0.5;
    AnalyticsHelper::Instance().TriggerEventPower(power);
    if (!mPrePower) return ShowNumber(power);
    const auto start = [this] {
        mImage->SetActive(true);
        Root()->Get<ClipPlayer>()->Play("PowerNodeUp");
    };
    if (mChangePowerAnimation) mChangePowerAnimation->Kill();
    const float seconds = Root()->Get<ClipPlayer>()->DefaultClip->Length;
    mChangePowerAnimation = Tween::Value<int64_t>(this, *mPrePower, power, seconds, {this, &PowerNode::ShowNumber});
    mChangePowerAnimation->SetDelay(CHANGE_POWER_ANIMATION_DELAY)
        ->OnStart({this, start})
        ->OnComplete({this, [this] { mImage->SetActive(false); }});
}

void PowerNode::ShowNumber(int64_t power) {
    mPrePower = power;  // a further change counts on from here
    mPowerNumberText->SetText(NumberText(power, "N0"));
}

// ---- its sources ----

// One source, which unfolds into up to three ways to raise it.
class FightingInfoNewCell : public UIItem {
public:
    Callback<> OnToggle;

    void Refresh(const FightingPowerCellConfig& data, int64_t totalPower) {
        // The ways to raise it don't work on the battlefield of the single players' war.
        mHints = User().IsSinglePVP() ? decltype(mHints)() : data.SubCellConfigs;
        mLblDes->SetText(Lang::GetString(data.Name));
        mLblValue->SetText(NumberText(data.PowerValue, "###,###"));  // empty for 0
        const double share =
            totalPower > 0 ? static_cast<double>(data.PowerValue) / static_cast<double>(totalPower) : 0;
        mLblPercentage->SetText(Format("{0:P1}", share));
        mSprArrow->SetActive(!mHints.empty());
        for (size_t i = 0; i < mSlots.size(); ++i) {
            mSlots[i]->SetActive(i < mHints.size());
            if (i >= mHints.size()) continue;
            mImages[i]->SetHotImageId(mHints[i].SpriteName);
            mLabels[i]->SetText(Lang::GetString(mHints[i].Name));
        }
        RefreshCellState(/*expand=*/false);
    }

    bool IsExpand() const { return mNodeExpand->IsActive(); }

    void RefreshCellState(bool expand) {
        mNodeExpand->SetActive(expand && !mHints.empty());
        mSprArrow->SetLocalRotation(Quaternion::Euler(0, 0, IsExpand() ? -90 : 0));
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeTop", [this] {
            if (!mHints.empty()) OnToggle();
        });
        node("mNodeTop/m_Lbl_des", mLblDes);
        node("mNodeTop/m_Lbl_value", mLblValue);
        node("mNodeTop/m_Lbl_percentage", mLblPercentage);
        node("mNodeTop/Fold/mSprArrow", mSprArrow);
        node("m_Node_Expand", mNodeExpand);
        node("m_Node_Expand/Hints/m_rootNode{0}", mSlots, 3, &FightingInfoNewCell::OnHint);
        node("m_Node_Expand/Hints/m_rootNode{0}/m_node", mImages, 3);
        node("m_Node_Expand/Hints/m_rootNode{0}/m_lbl", mLabels, 3);
    }

    void OnHint(int index) {
        const FightEnhanceType type = mHints[index].SubType;
        UIManager::BackToUIMain();
        if (const std::optional<QuestJumper> jumper = QuestGoSpec::GetQuestJumperFromPlayerPower(type)) jumper->Goto();
    }

    std::vector<FightingPowerSubCellConfig> mHints;
    Ref<StyledText> mLblDes, mLblValue, mLblPercentage;
    Ref<Node> mSprArrow, mNodeExpand;
    RefList<Node> mSlots;
    RefList<UIHotImage> mImages;
    RefList<StyledText> mLabels;
};

void FightingInfoNewView::Open() { OpenAlert<FightingInfoNewView>()->Alert()->SetClickBGClose(true); }

void FightingInfoNewView::OnBind(Binder& node) { node("CellView/Viewport/Content", mInfoList); }

void FightingInfoNewView::OnInitializeComponent() {
    Me().PowerModel.TotalPower.Subscribe({this, &FightingInfoNewView::ShowView}).AddTo(Disposables());
}

void FightingInfoNewView::ShowView(int64_t totalPower) {
    const auto bind = [&](FightingInfoNewCell& row, const FightingPowerCellConfig& data) {
        row.Refresh(data, totalPower);
        row.OnToggle = {this, [this, row = &row] { Toggle(*row); }};
    };
    mCellList = ShowItems<FightingInfoNewCell>(mInfoList, FightingPowerCellConfig::CellConfigs(), bind);
}

void FightingInfoNewView::Toggle(const FightingInfoNewCell& pressed) {
    for (const Ref<FightingInfoNewCell>& row : mCellList)
        row->RefreshCellState(row.Raw() == &pressed && !row->IsExpand());
}
