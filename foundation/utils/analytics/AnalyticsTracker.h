/*
 * Defines what passes between AnalyticsHelper and the trackers: the kinds of service, the named
 * events, the data that goes with larger reports, and the interface itself. The helper picks or
 * skips trackers by their type and calls them through the base class. Its methods have empty
 * bodies except for the one that tells the type, so a new kind of report can be added here without
 * touching existing trackers.
 */
#pragma once
// The events that an analytics service can get. A tracker overrides those that its service knows.

#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"

// AnalyticsHelper treats Facebook and Firebase specially. The tests' recorder picks its letters by
// these numbers, so new types belong at the end.
enum class EnumAnalyticsType : int32_t { Facebook, Firebase, AppsFlyer, ReYun, QH360 };

// The names are also the keys under which it is remembered that a milestone was reported.
// "Gsl" is the list of servers, "Gss" the status of one.
NAMED_ENUM(AnalyticsEvent, None, RequestGslError, RequestGssError, AppLaunch, CompleteLogin, CompletedRegist,
           CompletedTutorial, LevelAchieved, PurchaseGoods, IAP_OpenGiftPackage, IAP_Purchased, AllianceHonorExchange,
           AllianceScoreUsage, CityEffect, SpentCredits, BuyMonthcardNum, BuyWeekcardNum, BuyOptionalgiftDollar,
           CannotLogin, Level_4, Level_6, Level_10, Level_12, Level_15, Level_20, Level_26, Level_30, Level_35,
           Level_50, Power_50000, Power_60000, Power_75000, Power_100000, Power_200000, Power_300000, Power_500000,
           Power_1000000, Hero_star5_lv40_1, Hero_star3_lv0_5, Hero_star0_lv30_5, Hero_star4_lv0_2, Hero_star5_1,
           Hero_star5_2, Hero_star5_3, Hero_star5_4, Hero_qS_2, Hero_qS_4, Hero_qS_6, Hero_qS_8, Hero_qS_10, Hero_qA_16,
           Hero_OX_Star_2, Hero_OX_Star_3, CrazyRobotActive_3, Unlock_MotorSquad, Login7Day, Trigger_Vip4, Trigger_Vip5,
           Trigger_Vip8, Trigger_RTS_5, Trigger_RTS_15)

struct PurchaseTrackInfo {
    std::string OrderId, ItemId, CostDollar;
};
// Nobody reports it.
struct UserPropertyTrackInfo {
    std::string UserId;
    int32_t PlayeyLevel = 0, CityLevel = 0, VipLevel = 0, PayLevel = 0, Platform = 0;
    bool IsInGuide = false, IsInAlliance = false;
};
struct PurchaseItemTrackInfo {
    // AnalyticsHelper overwrites both levels with the player's; the other fields go out as the
    // caller set them.
    int32_t Type = 0, User_level = 0, Castle_level = 0;
    std::string Item_id, Item_name;
    int32_t Item_price = 0, Item_count = 0, Spend = 0;
    std::string Entrance;
};
struct AllanceHonorExchangeInfo {
    // AnalyticsHelper fills in all three from the player's data, so a caller needs to set only the
    // item.
    int32_t User_level = 0, Castle_level = 0, Alliance_level = 0;  // the last is his rank there
    std::string Item_id, Item_name;
};
struct AllianceScoreUsageInfo {
    int32_t Alliance_level = 0;  // his rank there
    std::string Item_id, Item_name;
};

// AnalyticsHelper holds its trackers by Ref and tells each under a Guard, so an override that
// throws doesn't stop the others.
class IAnalyicsTracker : public Counted {
public:
    // The one method that a tracker must define. It is asked again during reports, so its answer
    // should stay the same.
    virtual EnumAnalyticsType GetAnalyticsType() const = 0;
    // Overriding one of these overloads hides the others in calls through the derived class.
    // AnalyticsHelper calls through the base, where all four stay visible.
    virtual void TriggerEvent(AnalyticsEvent eventId) {}
    virtual void TriggerEvent(AnalyticsEvent eventId, const std::string& value) {}
    virtual void TriggerEvent(AnalyticsEvent eventId, float value) {}
    // Reached through TriggerFirebase, and so only by trackers of type Firebase.
    virtual void TriggerEvent(const std::string& eventId, const std::string& value) {}
    virtual void TriggerEventRegistCompleted(const std::string& userId) {}
    // The level comes as text, here made with std::to_string.
    virtual void TriggerEventLoginComplete(const std::string& userId, const std::string& userName,
                                           const std::string& userLevel) {}
    // A Facebook tracker gets this along with Hero_star3_lv0_5, not when the tutorial ends.
    virtual void TriggerEventTutorialCompleted() {}
    virtual void TriggerEventAppLaunch() {}
    virtual void TriggerEventAchievedLevel(int32_t level) {}
    virtual void TriggerEventPurchased(const PurchaseTrackInfo& trackInfo) {}
    virtual void TriggerEventClickPurchase(const std::string& cost, const std::string& itemId) {}
    virtual void TriggerEventSpentCredit(int32_t credit, const std::string& type) {}
    virtual void TriggerEventSpeedUp(int32_t playerLevel, int32_t castleLevel, int32_t type, int32_t spend) {}
    virtual void TriggerEventUserProperty(const UserPropertyTrackInfo& trackInfo) {}
    virtual void TriggerEventPurchaseItem(const PurchaseItemTrackInfo& info) {}
    virtual void TriggerEventAllianceHonorExchange(const AllanceHonorExchangeInfo& info) {}
    virtual void TriggerEventAllianceScoreUsage(const AllianceScoreUsageInfo& info) {}
    virtual void TriggerEventCityEffectLog(int32_t user_level, int32_t castle_level) {}
};
