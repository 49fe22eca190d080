/*
 * Draws the collection board from the activity's model and turns taps into requests, with a window
 * that holds the board as its only page. Opening the page asks for the data, and each ModelChanged
 * redraws everything through ReloadView, which hands the places one by one to ShowSlot. Taps don't
 * change the view themselves: they go to the activity, and the page waits for the next change of
 * the model.
 */
#include "activities/heroes/linkcollection/LinkCollectionViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/linkcollection/ActivityLinkCollection.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/ui/controls/ScrollArea.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/windows/RewardLists.h"

namespace LinkCollection {

namespace {

// The number of places in the layout. OnBind fills every list of places with this many nodes, so
// an index below it is valid in all of them.
constexpr size_t slotCount = 8;

}  // namespace

ActivityLinkCollectionView::ActivityLinkCollectionView() : mActivity(GetActivity<ActivityLinkCollection>()) {}

void ActivityLinkCollectionView::OnBind(Binder& node) {
    const std::string slot = "m_scrollView/Viewport/Content/Roles/Role_{0}";
    node("mNodeTime", mTime)("m_scrollView", mScrollView)(slot, mSlots, slotCount);
    node(slot + "/mBtnRole", mPictures, slotCount)(slot + "/mEffect", mGlows, slotCount);
    // The handler gets the index of the button, which OnClickItem uses directly as an index into
    // the model's items.
    node(slot + "/mBtn", mButtons, slotCount, &ActivityLinkCollectionView::OnClickItem);
    node(slot + "/mName", mNames, slotCount);
    node("ROOT/stars/CurStar{0}", mStarPlaces, slotCount)("ROOT/stars/CurStar{0}/mStar", mStars, slotCount);
    node("ROOT/mRwd/mBtnRwd", mBox, &ActivityLinkCollectionView::OnClickReward);
}

void ActivityLinkCollectionView::OnInitializeComponent() {
    mTime->SetActive(mActivity->Info.EndTime > 0);  // it may have no end
    mTime->SetGameActivity(mActivity);
    // Subscribed before the request below goes out, so that its answer can't be missed.
    // Disposables ends the subscription together with the page.
    mActivity->ModelChanged.Subscribe({this, &ActivityLinkCollectionView::ReloadView}).AddTo(Disposables());
    mActivity->SendGetData();
}

void ActivityLinkCollectionView::ReloadView() {
    const ActivityLinkCollectionModel& model = mActivity->Model;
    mScrollView->SetNormalizedPosition({0, 0});
    // The smaller number guards both sides: items beyond the eighth have no nodes, and places
    // without an item are left as they are.
    for (size_t i = 0; i < std::min(slotCount, model.mItems.size()); ++i) ShowSlot(i, model.mItems[i]);
    // The stars count activations and don't say which places they came from. With ActiveNum 3 the
    // stars at 0, 1 and 2 are lit, even if the last three places were the activated ones.
    for (size_t i = 0; i < slotCount; ++i) mStars[i]->SetActive(model.ActiveNum > static_cast<int32_t>(i));
    // The box has three looks: closed and grey until all is activated, closed in colour while the
    // reward waits, and open once it is taken.
    const bool isOpen = model.IsComplete() && model.mGotRwd;
    mBox->SetSprite(SpriteCollectionManager::GetSprite(isOpen ? "LinkCollectionBox_2" : "LinkCollectionBox_1"));
    ImageExtension::SetGrayForUI(mBox, !model.IsComplete());
}

namespace {

// An activated picture has its full colours, one that can be activated half of them, and one he
// lacks is darker still. ShowSlot uses the number for red, green and blue alike, so the hue stays.
float BrightnessOf(EnumActivityLinkCollectionState state) {
    using enum EnumActivityLinkCollectionState;
    if (state == Actived) return 1;
    return state == CanActive ? 0.5f : 0.3f;
}

void ShowGlow(const Ref<Image>& glow, bool isShown) {
    constexpr float fadeSeconds = 0.5;
    // Must be read before SetActive changes it. Only a glow that was hidden starts a tween.
    // Without this, each reload would lay another endless tween over the one that runs.
    const bool wasShown = glow->GetNode()->IsActive();
    glow->SetActive(isShown);
    if (!isShown) Tween::KillAll(glow);
    if (!isShown || wasShown) return;
    // The callback holds a plain pointer, so it doesn't keep the image alive. The tween is started
    // on the same image, by which KillAll finds it above.
    const auto fade = [glow = glow.Raw()](float alpha) { ImageExtension::SetAlpha(glow, alpha); };
    // Alpha goes from 1 to 0 in half a second and back in another half, so one pulse takes a
    // second.
    Tween::Value<float>(glow, 1, 0, fadeSeconds, {glow, fade})->SetLoops(Tween::Endless, /*yoyo=*/true);
}

}  // namespace

// The index must be below slotCount, which the loop in ReloadView ensures.
void ActivityLinkCollectionView::ShowSlot(size_t index, const ActivityLinkCollectionItem& item) {
    using enum EnumActivityLinkCollectionState;
    mSlots[index]->SetActive(true);
    mStarPlaces[index]->SetActive(true);
    mNames[index]->SetText(NameOfCollectible(item.CollectionType, item.CollectionId));
    mPictures[index]->SetHotImageId(PictureOfCollectible(item.CollectionType, item.CollectionId));
    const float light = BrightnessOf(item.ActiveState);
    mPictures[index]->SetColor({light, light, light, 1});
    // The button goes once the place is activated, so a tap finds only places that can be
    // activated or are missing.
    mButtons[index]->SetActive(item.ActiveState != Actived);
    ShowGlow(mGlows[index], item.ActiveState == CanActive);
}

void ActivityLinkCollectionView::OnClickItem(int itemIdx) {
    const auto& items = mActivity->Model.mItems;
    // The layout has buttons for all eight places, but the model can have fewer items, or none
    // before the first answer.
    if (itemIdx >= static_cast<int>(items.size())) return;
    // A reference into the model's list. The alert below captures the item by copy, since its
    // callback runs later, when the list may have changed.
    const ActivityLinkCollectionItem& item = items[itemIdx];
    if (item.ActiveState == EnumActivityLinkCollectionState::CanActive) mActivity->DoActiveItem(item.ConfigId);
    // "This is still missing from your collection. Do you want to see..."
    if (item.ActiveState == EnumActivityLinkCollectionState::UnActive)
        UIManager::CreateConfirmAlert(
            Lang::GetString("link_collection_5"), [item] { GoToSourceOf(item.CollectionType, item.CollectionId); },
            Lang::GetString(Lang::Go));
}

// A tap means three things: it lists the rewards while something is missing, claims them when all
// is activated, and says so if they were claimed before. Completeness has to be tested first, as
// mGotRwd only matters after it.
void ActivityLinkCollectionView::OnClickReward() {
    const ActivityLinkCollectionModel& model = mActivity->Model;
    if (!model.IsComplete())
        RewardListCommon::Open(Lang::GetString("activity_event_rewards_title"), model.mRwdArr);
    else if (model.mGotRwd)
        ToastOf("link_collection_claimed");
    else
        mActivity->GetReward();
}

// ---- the window ----

void LinkCollectionView::Open() { UIManager::CreateActionBarView<LinkCollectionView>(); }

void LinkCollectionView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("link_collection_2"));  // "Great Collection"
}

void LinkCollectionView::OnInitializeComponent() {
    // The base class sets up its own parts before the page is added to them.
    UIActionBarBaseView::OnInitializeComponent();
    AddSubitemToNode<ActivityLinkCollectionView>();
}

}  // namespace LinkCollection
