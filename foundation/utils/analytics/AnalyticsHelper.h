#pragma once
// The only entry point for analytics. It passes each event to all registered trackers, turns levels and powers into
// milestones, and remembers which were reported.

#include <vector>

#include "foundation/basic/singletons/Singletons.h"
#include "foundation/utils/analytics/AnalyticsTracker.h"

struct HeroTrackInfo {
    int32_t Num_star5_lv40 = 0;  // heroes with 5 stars and level 40
    int32_t Num_star3 = 0, Num_lv30 = 0, Num_star4 = 0, Num_star5 = 0;
    int32_t Num_qS = 0, Num_qA = 0;             // by quality
    bool Ox_star_2 = false, Ox_star_3 = false;  // whether one particular hero is above level 1, and above 2
};

// What the reports say of the player.
struct AnalyticsPlayer {
    std::string Uid, Name;
    int32_t Level = 0, MainBuildingLevel = 0, AllianceRank = 0;
    bool IsOfPreviousJapanChannel = false;
    int64_t RegisterTimeInSec = 0;
};

class AnalyticsHelper : public SingletonLoom<AnalyticsHelper> {
public:
    void OnPurge() override { mTrackers.clear(); }

    void AddTracker(Ref<IAnalyicsTracker> tracker);
    // The source of the player's data. Reports about him fail without it: the game sets it at its start.
    void SetPlayer(Function<AnalyticsPlayer> ask) { mPlayer = std::move(ask); }

    // ---- moments ----
    void TriggerFirebase(const std::string& eventId, const std::string& value);
    void TriggerEvent(AnalyticsEvent eventId);
    void TriggerEvent(AnalyticsEvent eventId, const std::string& value);
    void TriggerEvent(AnalyticsEvent eventId, const char* value) { TriggerEvent(eventId, std::string(value)); }
    void TriggerEvent(AnalyticsEvent eventId, float value);
    void TriggerEvent(AnalyticsEvent eventId, bool condition);  // only if it is true
    void TriggerEventRegistCompleted(const std::string& userId);
    void TriggerEventLoginComplete();
    void TriggerEventTutorialCompleted();
    void TriggerEventAppLaunch();
    void TriggerEventAchievedLevel(int32_t level);
    void TriggerEventPurchased(const PurchaseTrackInfo& trackInfo);
    void TriggerEventClickPurchase(const std::string& cost, const std::string& itemId);
    void TriggerEventSpentCredit(int32_t credit, const std::string& type);
    void TriggerEventUserProperty(const UserPropertyTrackInfo& trackInfo);
    void TriggerEventSpeedUp(int32_t type, int32_t spend);      // the queue's type; steps of 50 gold, at most 10
    void TriggerEventPurchaseItem(PurchaseItemTrackInfo info);  // levels are filled in
    void TriggerEventAllianceHonorExchange(AllanceHonorExchangeInfo info);
    void TriggerEventAllianceScoreUsage(AllianceScoreUsageInfo info);
    void TriggerEventCityEffectLog();
    void TriggerEventCannotLogin() { TriggerEvent(AnalyticsEvent::CannotLogin); }
    void TriggerIapOpenGiftPackage() { TriggerEvent(AnalyticsEvent::IAP_OpenGiftPackage); }

    // ---- milestones; none is reached while there is no tracker ----
    void TriggerEventPower(int64_t power);
    void TriggerEventMainBuildingLevel(int32_t level);
    void TriggerEventVip(int32_t vipLevel);
    void TriggerEventHero(const HeroTrackInfo& info);
    void TriggerEventCrazyRobot();
    void TriggerEventRTS(int32_t level);  // the id of the campaign's level: from 101 on

private:
    template <class Report>
    void Tell(const char* moment, Report&& report, bool withFacebook = true);
    AnalyticsPlayer Player() const;
    void TriggerEventCommon(AnalyticsEvent type, bool condition);  // once for each player
    void TriggerEventLogin7Day();

    std::vector<Ref<IAnalyicsTracker>> mTrackers;
    Function<AnalyticsPlayer> mPlayer;
};
