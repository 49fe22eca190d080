/*
 * Collects the alliance's log from pages that it asks for and from single pushed entries. Both go
 * through Take, which skips unknown types and entries already held, then sorts and refills the
 * list. The announcement is kept apart from that list and is rewritten whenever the alliance or
 * its record changes.
 */
#include "alliance/core/AllianceEventDataProvider.h"

#include "alliance/core/AllianceCommon.h"
#include "engine/reactive/MessageBroker.h"
#include "net/Command.h"

void AllianceEventDataProvider::MakeAnnounceInfoAfterInit() {
    if (mHasStarted) return;  // a short loss of the line is no new login
    mHasStarted = true;
    DefaultEventInfo->EventTimeMilisecond = TimeHelper::GetWorldTimestampInMilliSec();
    const auto renew = [this] { DefaultEventInfo->MakeDisplayContent(); };
    MessageBroker::Receive<MsgAllianceUpdate>({this, renew}).AddTo(Disposables());
    Me().AllianceId.Subscribe({this, renew}).AddTo(Disposables());
}

void AllianceEventDataProvider::RequestAllianceEvents(int64_t lastEventTimestamp) {
    auto onPage = [this, asked = AllianceMemberCtrl::GetOwnAllianceID()](const SFSObject& reply) {
        // He may have changed alliance while the request was under way, and the old one's log must
        // not enter the new list.
        if (asked == AllianceMemberCtrl::GetOwnAllianceID()) Take(reply.GetSFSArray("event").Objects());
    };
    Command("al.event")
        .PutUtfString("lastEventTime", std::to_string(lastEventTimestamp))  // the server wants a text
        .Loading()
        .OnError([] {})  // the log stays as it is
        .Send({this, onPage});
}

void AllianceEventDataProvider::Take(const std::vector<SFSObject>& events) {
    RefList<AllianceEventInfo> all = EventList.Items();
    for (const SFSObject& event : events) {
        if (!AllianceEventInfo::IsKnownType(event.EnsureGetInt("t"))) continue;
        // A pushed entry may come again in a page, so each time is taken once.
        if (!mKnownEvents.insert(event.EnsureGetLong("ct")).second) continue;
        all.emplace_back(Make<AllianceEventInfo>())->ParseFrom(event);
    }
    // Entries are only ever added here, so an equal count means nothing new.
    if (std::ssize(all) == EventList.Count()) return;
    std::ranges::sort(all, std::greater(), &AllianceEventInfo::EventTimeMilisecond);
    EventList.Refill(std::move(all));
}

void AllianceEventDataProvider::Clear() {
    // Has to go with the list, or entries sent again would be skipped as known.
    mKnownEvents.clear();
    EventList.Refill({});
}
