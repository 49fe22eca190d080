/*
 * Fills the windows that pay out the campaign's rewards and handles their buttons. The windows
 * remember only the room or the chosen card; progress, rewards and waiting times are read from the
 * zone layer's containers whenever something is drawn, and claims go out through the same
 * containers. After a claim for a room the window is drawn again, while a claimed box closes its
 * window. Where there is nothing to claim yet, the button of a room's reward closes the window and
 * turns to the map instead, as the window for first wins does.
 */
#include "battle/campaign/views/RTSStageReward.h"

#include "app/specs/SmallSpecs.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/GameEffect.h"
#include "effects/GameEffectGeneralProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace {

// The result is used without a check, so these windows need the campaign's layer to exist for as
// long as they are open.
RTSZoneLayer& CampaignMap() { return *RTSZoneLayer::Find(); }

Ptr<UIActionBarBaseView> CampaignView() { return CampaignMap().SceneContext.Layer<UIViewLayer>()->ZoneView(); }

}  // namespace

int32_t BoxClearsLeft() { return GameEffects().GetEffectLeftTime(GameEffect::MONTH_CARD_3_RTS_CHEST); }

// ---- what a room earns ----

class RTSStageTier : public UIItem {
public:
    Callback<> OnPress;

    // Draws one of three states. With a progress of 7, a goal of 5 gives a yellow button to claim,
    // and a goal of 10 gives a red "7/10" and a green button that leads to the map. A claimed
    // reward has a green button that can't be pressed.
    void Show(const RTSStageData& stage, const RTSStageData::RewardData& tier) {
        constexpr float cardSize = 84;
        constexpr size_t maxCards = 5;
        const bool isReached = stage.CurProgress >= tier.MaxProgress, isClaimed = tier.IsClaimed();
        mGoal->SetText(Lang::GetString("rts_stage_occupied_name", tier.MaxProgress));
        mProgressTitle->SetText(Lang::GetString(Lang::Held));
        mProgress->SetText(Format("{0}/{1}", stage.CurProgress, tier.MaxProgress));
        mProgress->SetStyle(isReached || isClaimed ? TextStyleEnum::KEL_Green_Small_ : TextStyleEnum::KEL_Red_Small_);
        mRewardButton->SetButtonText(isClaimed ? Lang::GetString("got_reward")
                                               : Lang::GetString(isReached ? Lang::ClaimIt : Lang::Go));
        mRewardButton->SetStyle(isReached && !isClaimed ? ButtonStyleEnum::SmallTextButtonYellow
                                                        : ButtonStyleEnum::SmallTextButtonGreen);
        mRewardButton->SetInteractable(!isClaimed);
        ItemPresenterInfoList rewards = RewardItemFactory::CreateRewardItems(tier.Rewards);
        // Shortens only the list to be drawn; the rewards in the tier stay as they are.
        if (rewards.size() > maxCards) rewards.resize(maxCards);
        mRewards->SetRewards(rewards, cardSize);
    }

private:
    void OnBind(Binder& node) override {
        node("mlblReward", mGoal)("Progress/mlblProgressName", mProgressTitle);
        node("Progress/mlblProgressValue", mProgress)("Row/mLayerReward", mRewards);
        // Looks up OnPress at the moment of the press, because ShowView assigns it after the nodes
        // are bound.
        node("Row/mBtnRewrad", mRewardButton, [this] { OnPress(); });
    }

    Ref<StyledText> mGoal, mProgressTitle, mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mRewardButton;
};

void RTSStageReward::Open(EnumClimbRoom room) {
    const Ref<RTSStageReward> body = UIManager::CreateAccompanyAlert<RTSStageReward>(CampaignView())->Content;
    // Must be set before ShowView, which looks up the data by it.
    body->mRoom = room;
    body->ShowView();
}

void RTSStageReward::OnBind(Binder& node) { node("mContent/mTier{0}", mTiers, 3); }

// Runs on opening and again after each claim. Without data for the room all rows are hidden.
void RTSStageReward::ShowView() {
    Ptr<RTSStageData> stage = CampaignMap().RoomContainer->GetRoomStageData(mRoom);
    for (int32_t i = 0; i < static_cast<int32_t>(mTiers.size()); ++i) {
        // Rows count from 0 but rewards from 1, so the row mTiers[2] shows reward 3.
        const RTSStageData::RewardData* tier = stage ? stage->Data.Find(i + 1) : nullptr;
        mTiers[i]->SetActive(tier != nullptr);
        if (!tier) continue;
        mTiers[i]->Show(*stage, *tier);
        mTiers[i]->OnPress = {this, [this, i] { OnTier(i + 1); }};
    }
}

void RTSStageReward::OnTier(int32_t index) {
    // Looks the data up again instead of keeping it from ShowView, since the progress or the claim
    // may have changed while the window was open.
    Ptr<RTSStageData> stage = CampaignMap().RoomContainer->GetRoomStageData(mRoom);
    const RTSStageData::RewardData* tier = stage ? stage->Data.Find(index) : nullptr;
    if (!tier || tier->IsClaimed()) return;
    // The window stays open, and the reply draws it again with the new state.
    if (stage->CurProgress >= tier->MaxProgress)
        return CampaignMap().RoomContainer->SendStageReward(mRoom, index, {this, [this](int32_t) { ShowView(); }});
    // The goal isn't reached yet, so the window makes way for the map.
    CloseContainer();
    CampaignMap().Map->Locate(EnumRTSJumperType::Normal, /*click=*/true);
}

// ---- first wins ----

void RTSFirstWinView::OnBind(Binder& node) { node("mContent/mBtnGo", &RTSFirstWinView::OnGo); }

void RTSFirstWinView::OnGo() {
    CloseContainer();
    CampaignMap().Map->Locate(EnumRTSJumperType::Normal, /*click=*/true);
}

// ---- the box of flags ----

void RTSChooseBoxView::Open() { UIManager::CreateAccompanyAlert<RTSChooseBoxView>(CampaignView()); }

void RTSChooseBoxView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("m_layerChest/m_lblChestDesc", mDescription);
    node("m_layerChest/m_lblChestTip", mTip)("m_layerChest/mLayerReward", mRewards);
    node("m_layerChest/Bottom/m_btnReward", mRewardButton, &RTSChooseBoxView::OnReward);
    node("m_layerChest/m_nodeTips", mClearsPart)("m_layerChest/m_nodeTips/m_lblTips", mClearsLeft);
}

void RTSChooseBoxView::OnInitializeComponent() {
    const RTSBoxData& box = CampaignMap().BoxContainer->BoxData;
    // "Win levels for flags: {0}/5"
    mDescription->SetText(box.CanReward ? Lang::GetString("rtsbox_desc", box.RewardCount)
                                        : Lang::GetString("rtsbox_desc2", box.Count));
    mTitle->SetText(Lang::GetString("rtsbox_title", box.Stage));
    ShowTip();
    ShowRewards();
    ShowButton();
}

void RTSChooseBoxView::ShowTip() {
    const RTSBoxData& box = CampaignMap().BoxContainer->BoxData;
    const std::string coming = Lang::GetString("rtsbox_tip");
    mTip->SetText(coming);
    // While the first box waits, RTSClimbUI doesn't open this window.
    if (box.Stage == RTSBoxData::Second && box.IsWaiting()) {
        mTip->Pattern = Lang::GetString("rtsbox_desc3");  // "Opens in {0}"
        mTip->Write = &TimeSpec::SecondsToTimeString;
        // When NextTime comes, the countdown gives way to the plain text. That text is captured by
        // value, as this method has long returned by then.
        mTip->Until(box.NextTime, {this, [this, coming] { mTip->SetText(coming); }});
    }
    mTip->SetActive(!box.CanReward);
}

// One button serves two purposes: to take the reward, or to end the wait with one of the clears.
// If neither is possible, it is hidden. Choose calls this again, since the choice decides whether
// the button is gray.
void RTSChooseBoxView::ShowButton() {
    const RTSBoxData& box = CampaignMap().BoxContainer->BoxData;
    const int32_t clears = BoxClearsLeft();
    // RTSClimbUI offers the same in place of this window, so he sees it here only if the window opens in another way.
    const bool canClear = !box.CanReward && clears > 0 && box.IsWaiting();
    mRewardButton->SetActive(box.CanReward || canClear);
    mRewardButton->SetButtonText(Lang::GetString(canClear ? 162889 : Lang::Get));  // "End the wait"
    // Gray is only a look: a press still reaches OnReward, which then asks for a choice with a
    // toast.
    ImageExtension::SetGrayForUI(mRewardButton->BG(), box.CanReward && mChosen < 0);
    mClearsPart->SetActive(canClear);
    mClearsLeft->SetText(std::to_string(clears));
}

// The cards must keep the order of box.Rewards and may be cut only at the end, because the index
// of the chosen card is sent to the server as it is.
void RTSChooseBoxView::ShowRewards() {
    constexpr float cardSize = 120;
    constexpr size_t maxCards = 3;
    const RTSBoxData& box = CampaignMap().BoxContainer->BoxData;
    ItemPresenterInfoList rewards;
    for (const SFSObject& piece : box.Rewards.Objects())
        if (rewards.size() < maxCards)
            rewards.push_back(RewardItemFactory::CreateRewardHeroPiece(std::to_string(piece.EnsureGetInt("partId")),
                                                                       piece.EnsureGetInt("count")));
    mRewards->SetRewards(rewards, cardSize);
    // Until the box can be claimed, the cards get no listener, so mChosen stays at -1.
    if (!box.CanReward) return;
    for (int32_t i = 0; i < static_cast<int32_t>(mRewards->Cards().size()); ++i)
        mRewards->Cards()[i]->Presenter()->SetClickListener({this, [this, i](Ptr<ItemPresenter>) { Choose(i); }});
}

void RTSChooseBoxView::Choose(int32_t index) {
    mChosen = index;
    for (int32_t i = 0; i < static_cast<int32_t>(mRewards->Cards().size()); ++i)
        mRewards->Cards()[i]->Presenter()->SetSelectAble(i == index);
    ShowButton();
}

void RTSChooseBoxView::OnReward() {
    const Ref<RTSBoxContainer> boxes = CampaignMap().BoxContainer;
    // Without CanReward, ShowButton shows the button only to end the wait, so no card has to be
    // chosen here. The window closes without waiting for a reply.
    if (!boxes->BoxData.CanReward && BoxClearsLeft() > 0) {
        boxes->SendBoxClearCD();
        return CloseContainer();
    }
    if (mChosen < 0) return ToastOf("rts_box_reward_tips");
    // Here the window closes only when the container calls back.
    boxes->SendGetBoxReward(mChosen, {this, &RTSChooseBoxView::CloseContainer});
}
