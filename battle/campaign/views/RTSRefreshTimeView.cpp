/*
 * Counts down to the campaign map's next new levels and lets the player bring them at once with an
 * item. Each time the view is shown, it subscribes to the offer flag, the map's refresh, the
 * item's count and the map's handle, and each of these updates just its own part. The times and
 * limits are read from the zone layer's provider and refresh container; the view itself keeps
 * little more than whether its panel is open. The button and RTSRefreshUseMessage both end in
 * OnUseItem, which explains a refusal, sends the request or helps to get the item.
 */
#include "battle/campaign/views/RTSRefreshTimeView.h"

#include "activities/common/AskForNext.h"
#include "app/specs/SmallSpecs.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/reactive/MessageBroker.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

Ref<ItemInfo> RefreshItem() { return Bag().EnsureGetItemById(RTSZoneProvider::RefreshItem); }

// The item would bring no new level.
bool IsMapFull() {
    const RTSZoneProvider& zone = *RTSZoneLayer::Find()->Provider;
    // ShowTime asks only the second question, so the countdown can still run while an item would
    // bring nothing.
    return zone.GetLevelsNumByGoods() < 1 || zone.IsLevelsNumMax();
}

}  // namespace

void RTSRefreshTimeView::OnBind(Binder& node) {
    node("m_layerRefreshTime", mTimePart, [this] { ShowDetail(!mIsDetailShown); });
    node("m_layerRefreshTime/m_lblRefreshTime", mTimeLeft);
    node("m_layerRefreshDesc", mDetail)("m_layerRefreshDesc/m_lblRefreshDesc", mDescription);
    node("m_layerRefreshDesc/m_btnRefreshUse", mUseButton, &RTSRefreshTimeView::OnUseItem);
}

void RTSRefreshTimeView::OnInitializeComponent() {
    mUseButton->SetButtonLabelString(Lang::GetString(163180));  // "New levels now"
    mUseButton->SetIconItemId(RTSZoneProvider::RefreshItem);
    mUseButton->SetNumberText("1");
    // Kept in Disposables() and not in mSinceShown, because this message must also reach the view
    // while it is hidden, to bring it back.
    MessageBroker::Receive<RTSRefreshTimeVisibleMessage>(
        {this, [this](RTSRefreshTimeVisibleMessage) { SetActive(!IsVisible()); }})
        .AddTo(Disposables());
    MessageBroker::Receive<RTSRefreshUseMessage>({this, [this](RTSRefreshUseMessage) { OnUseItem(); }})
        .AddTo(Disposables());
}

void RTSRefreshTimeView::OnShow() {
    UIItem::OnShow();
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Drops the subscriptions of the previous show; otherwise they would pile up and each change
    // would be handled several times.
    mSinceShown.Clear();
    const auto onOffered = [this](bool isOffered) {
        mTimePart->SetActive(isOffered);
        ShowTime();
    };
    const auto onMapRefreshed = [this](const RTSRefreshMapMessage&) {
        ShowTime();
        ShowItem();
    };
    zone->Provider->IsRefreshLevel.Subscribe({this, onOffered}).AddTo(mSinceShown);
    MessageBroker::Receive<RTSRefreshMapMessage>({this, onMapRefreshed}).AddTo(mSinceShown);
    RefreshItem()->Count.Subscribe({this, [this](int64_t) { ShowItem(); }}).AddTo(mSinceShown);
    zone->MapHandle.Subscribe({this, [this](Vector3) { ShowDetail(false); }}).AddTo(mSinceShown);
    // Reads and resets the flag in one step, so a request to use the item that was left for this
    // view is served once and not again at the next show.
    if (std::exchange(zone->RefreshGameLevelsContainer->IsUseRefreshGoods, false)) OnUseItem();
}

// The new levels arrive soon after it reaches 0. It counts a second more, as PreTime lacks the server's milliseconds: a
// request that came too early would bring none.
void RTSRefreshTimeView::ShowTime() {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    const RTSUserSession& times = zone->RefreshGameLevelsContainer->RTSUser;
    // The sum is taken in 64 bits. With PreTime 1000 and GapTime 600 it gives 1601.
    const int64_t nextTime = int64_t{times.PreTime} + times.GapTime + 1;
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    const bool isFull = zone->Provider->IsLevelsNumMax();
    if (!isFull) AskSoonAfter(*mTimeLeft, nextTime, {zone, &RTSZoneLayer::RefreshAllView});
    // Dashes stand for a full map or a time already past. In the second case AskSoonAfter has
    // still been called above.
    if (isFull || nextTime <= TimeHelper::GetWorldTimestampInSec()) mTimeLeft->SetText("--:--:--");
}

void RTSRefreshTimeView::ShowItem() {
    // RefreshP is a fraction: 0.25 is shown as 25.
    constexpr float percent = 100;
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // "There is no room for new...", "New levels: {0}%. One beacon brings up to {1}."
    mDescription->SetText(IsMapFull() ? Lang::GetString("rts_climb_refresh_desc2")
                                      : Lang::GetString("rts_climb_refresh_desc1",
                                                        zone->RefreshGameLevelsContainer->RefreshP * percent,
                                                        zone->Provider->GetLevelsNumByGoods()));
    // The colour only warns. The button still works without the item, as OnUseItem then goes on to
    // AskForItem.
    mUseButton->SetNumberTextColorOverride(WarnIf(RefreshItem()->Count.Value() <= 0));
}

// The panel opens and closes only through here, which keeps mIsDetailShown true to what is seen; a
// press on the countdown toggles from that flag.
void RTSRefreshTimeView::ShowDetail(bool show) {
    mIsDetailShown = show;
    mDetail->SetActive(show);
}

// The order of the checks matters: a refresh that isn't offered yet and a full map are reported
// before the item is looked at, so that none is spent or bought for nothing.
void RTSRefreshTimeView::OnUseItem() {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    if (!zone->Provider->IsRefreshLevel.Value()) {
        const int32_t lastLevelId =
            ClimbTowerRoomDataContainer::GetRoomModelByRoomId(EnumClimbRoom::ClimbRoom_1).MaxLevelId;
        // "Win all {0} {0:level|levels} of the first room: then new ones will..."
        UIManager::CreateConfirmAlert(Lang::GetString("rts_climb_refresh_desc3", lastLevelId), nullptr,
                                      Lang::GetString(Lang::Confirm));
    } else if (IsMapFull()) {
        UIManager::CreateConfirmAlert(Lang::GetString("rts_climb_refresh_desc4"));  // "There is no room for new..."
    } else if (RefreshItem()->Count.Value() > 0) {
        // The count isn't lowered here. When it changes, the subscription from OnShow redraws the
        // item.
        zone->RefreshGameLevelsContainer->SendRefreshGameLevels();
        ShowDetail(false);
    } else {
        AskForItem();
    }
}

void RTSRefreshTimeView::AskForItem() {
    const Ref<ItemInfo> item = RefreshItem();
    const Ref<RTSRefreshContainer> levels = RTSZoneLayer::Find()->RefreshGameLevelsContainer;
    if (Tuning().Switch.ItemSwitch.GiftPackJumpSwitch)
        Systems().Item()->ShowBuyItemAndUse(item, 1, /*isHotShop=*/false,
                                            {levels, [levels = levels.Raw()](bool isBought) {
                                                 // A purchase that didn't happen sends nothing. The
                                                 // callback belongs to the refresh container, since
                                                 // it needs nothing from this view.
                                                 if (isBought) levels->SendRefreshGameLevels();
                                             }});
    else
        PackOffers::AskToGet(item->Name(), PackOffers::ThoseWith(item->Id));
    // Follows both branches, not just the second.
    ToastOf("rts_climb_refresh_tip");
}
