/*
 * Shows two entries on the map: the button for the events of the RTS group, with its red dot, and
 * the first recharge. Both follow live data through subscriptions that end with this item. The
 * first recharge has no data of its own here: its button stands for an icon in the Hot group of
 * shortcuts and passes the tap on to it.
 */
#include "battle/campaign/views/RTSEventEntries.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/framework/ShortcutManager.h"
#include "battle/ForTheTutorial.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/modes/RTSPlugScene.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/ViewParts.h"

namespace {

// Returned by reference, so that OnInitializeComponent observes the manager's own list and not a
// copy.
const auto& HotIcons() {
    return Systems().Activity()->GetShortcutManager().EnsureGetShortcutsByGroup(EnumShortcutGroup::Hot);
}

// Null if the group has no such icon; both callers check for that.
Ref<CommonShortcut> FirstRechargeIcon() {
    for (const Ref<CommonShortcut>& icon : HotIcons())
        if (icon->ActivityType == EnumActivityEventType::kEventTypeFirstRecharge) return icon;
    return nullptr;
}

}  // namespace

void RTSEventEntries::OnBind(Binder& node) {
    node("mActivityNode", mEventsButton,
         [] { Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::RTS); });
    node("mActivityNode/mRedPoint", mRedDot);
    node("FirstRechargerge", mFirstRechargeButton, [] {
        // Looked up at the tap, as the icon may have left the group since the button was shown.
        if (const Ref<CommonShortcut> icon = FirstRechargeIcon()) icon->OnClick();
    });
}

void RTSEventEntries::OnInitializeComponent() {
    // Whether there are events is decided once, here. Later changes of the list don't show or hide
    // the button.
    const auto events = Systems().Activity()->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::RTS);
    // On the campaign's map events are offered only once he has won the first room. If he comes from that victory, the
    // server tells it a moment later.
    const auto offer = [this, hasEvents = !events.empty()](bool isRoomWon) {
        mEventsButton->SetActive(hasEvents && (isRoomWon || RTSPlug::IsInRoom()));
    };
    RTSZoneLayer::Find()->Provider->IsRefreshLevel.Subscribe({this, offer}).AddTo(Disposables());
    // One event's bulb going out doesn't mean that the others are out, so each change checks them
    // all again.
    for (const Ref<ActivityInfo>& event : events)
        event->Bulb.Subscribe({this, [this](bool) { ShowRedPoint(); }}).AddTo(Disposables());
    ShowRedPoint();
    HotIcons().ObserveCountChanged().Subscribe({this, [this](int) { RefreshFirstRecharge(); }}).AddTo(Disposables());
    // The subscription above reports changes of the count, so the present state is set by hand.
    RefreshFirstRecharge();
    MessageBroker::Receive<RTSFirstRechargeAni>({this, [this](RTSFirstRechargeAni) { PlayFirstRecharge(); }})
        .AddTo(Disposables());
}

void RTSEventEntries::ShowRedPoint() {
    const auto events = Systems().Activity()->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::RTS);
    mRedDot->SetActive(std::ranges::any_of(events, [](const auto& event) { return event->Bulb.Value(); }));
}

void RTSEventEntries::RefreshFirstRecharge() {
    // The icon alone isn't enough: the activity has to be open too.
    mFirstRechargeButton->SetActive(FirstRechargeIcon() &&
                                    IsActivityOpen(EnumActivityEventType::kEventTypeFirstRecharge));
}

void RTSEventEntries::PlayFirstRecharge() {
    // Without a ClipPlayer on the button, the message has no effect.
    if (Ptr<ClipPlayer> player = mFirstRechargeButton->Get<ClipPlayer>()) player->Play();
}
