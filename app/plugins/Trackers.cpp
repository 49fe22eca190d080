/*
 * Translates events of the game into the calls that Facebook, Firebase and AppsFlyer expect. Each
 * tracker picks the service's event name, packs the details into a JSON object and sends it as
 * text over PhoneBridge. The trackers have no fields, so the only thing that outlasts a call is
 * what the service itself remembers, such as the user's id. Events that a tracker doesn't override
 * are left to the base class.
 */
#include "app/plugins/Trackers.h"

#include "app/KelSystemManager.h"
#include "app/platform/PublishHelper.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"

namespace {

// The key is a bare pointer, so its text must live until Object has read it. A temporary string's
// c_str() will do inside the same expression, but not when a Field is kept for later.
struct Field {
    const char* key;
    JsonValue value;
};
// Starts as an object even without fields, so an event without details is sent as {} and not as
// null.
JsonValue Object(std::initializer_list<Field> fields) {
    JsonValue object(JsonValue::Kind::Object);
    for (const Field& each : fields) object.Set(each.key, each.value);
    return object;
}

// The enumerator's own name becomes the event's name in the reports, as in BuyMonthcardNum;
// renaming an enumerator therefore starts a new event there.
std::string NameOf(AnalyticsEvent event) { return EnumText(event); }
std::string TextOf(float value) { return Format("{0}", value); }

// Keeps numbers as numbers, and gives the service one value per event that it can add up. The
// three purchase events are skipped where IsKEL_IOS holds, because that store reports purchases
// itself.
class FBTracker final : public IAnalyicsTracker {
public:
    EnumAnalyticsType GetAnalyticsType() const override { return EnumAnalyticsType::Facebook; }
    // Goes through the text overloads with an empty value, so the event still carries an empty
    // fb_content_id.
    void TriggerEvent(AnalyticsEvent event) override { TriggerEvent(event, std::string()); }
    void TriggerEvent(AnalyticsEvent event, const std::string& value) override { TriggerEvent(NameOf(event), value); }
    // The number becomes the value to sum and the parameters stay empty; a text value would go
    // into fb_content_id instead.
    void TriggerEvent(AnalyticsEvent event, float value) override { Log(NameOf(event), Object({}), value); }
    void TriggerEvent(const std::string& event, const std::string& value) override {
        Log(event, Object({{"fb_content_id", value}}));
    }
    void TriggerEventRegistCompleted(const std::string& userId) override {
        Log("fb_mobile_complete_registration", Object({{"fb_content_id", userId}, {"fb_currency", "USD"}}));
    }
    void TriggerEventTutorialCompleted() override { Log("fb_mobile_tutorial_completion", Object({})); }
    void TriggerEventAppLaunch() override { PhoneBridge::Call("Facebook", "activateApp"); }
    void TriggerEventAchievedLevel(int32_t level) override {
        Log("fb_mobile_level_achieved", Object({{"fb_level", level}}));
    }
    // The price arrives as text and is sent as the value to sum, so "4.99" counts as 4.99; text
    // that is no number counts as 0.
    void TriggerEventClickPurchase(const std::string& cost, const std::string& itemId) override {
        if (PublishHelper::IsKEL_IOS()) return;
        Log("fb_mobile_initiated_checkout", Object({{"fb_content_id", itemId}, {"fb_currency", "USD"}}),
            NumberOrZero<float>(cost));
    }
    // Uses the service's own purchase call, which takes an amount and a currency but no event
    // name. The order's and the item's ids go only to the game server, and that step is skipped
    // while there are no systems or no NetSystem.
    void TriggerEventPurchased(const PurchaseTrackInfo& info) override {
        if (PublishHelper::IsKEL_IOS()) return;
        PhoneBridge::Call("Facebook", "logPurchase", {NumberOrZero<float>(info.CostDollar), "USD"});
        // The game server's log shows what was reported.
        if (Ptr<NetSystem> net = HasSystems() ? Systems().Net() : nullptr; net != nullptr)
            net->SendClientDebugCommand({{"Purchased", Format("FBParma:cost:{0}orderId:{1}itemId:{2}", info.CostDollar,
                                                              info.OrderId, info.ItemId)}});
    }
    // The amount is the value to sum, and its type the content id. A float holds whole numbers
    // exactly up to 16,777,216; larger amounts may be rounded.
    void TriggerEventSpentCredit(int32_t credit, const std::string& type) override {
        Log("fb_mobile_spent_credits", Object({{"fb_content_id", type}}), static_cast<float>(credit));
    }
    // Four integers in a row: the compiler won't notice swapped arguments, so check the order at
    // the call.
    void TriggerEventSpeedUp(int32_t playerLevel, int32_t castleLevel, int32_t type, int32_t spend) override {
        Log("SpeedUp",
            Object({{"user_level", playerLevel}, {"castle_level", castleLevel}, {"spend", spend}, {"type", type}}));
    }
    void TriggerEventPurchaseItem(const PurchaseItemTrackInfo& info) override {
        if (PublishHelper::IsKEL_IOS()) return;
        Log("Purchase_Item", Object({{"type", info.Type},
                                     {"user_level", info.User_level},
                                     {"castle_level", info.Castle_level},
                                     {"item_id", info.Item_id},
                                     {"item_name", info.Item_name},
                                     {"item_price", info.Item_price},
                                     {"item_count", info.Item_count},
                                     {"spend", info.Spend},
                                     {"entrance", info.Entrance}}));
    }
    // Here user_level is the player's level and user_alliance_level that of his alliance; the
    // score event below sends only the latter.
    void TriggerEventAllianceHonorExchange(const AllanceHonorExchangeInfo& info) override {
        Log("AllianceHonorExchange", Object({{"user_level", info.User_level},
                                             {"castle_level", info.Castle_level},
                                             {"user_alliance_level", info.Alliance_level},
                                             {"alliance_item_id", info.Item_id},
                                             {"alliance_item_name", info.Item_name}}));
    }
    void TriggerEventAllianceScoreUsage(const AllianceScoreUsageInfo& info) override {
        Log("AllianceScoreUsage", Object({{"user_alliance_level", info.Alliance_level},
                                          {"alliance_item_id", info.Item_id},
                                          {"alliance_item_name", info.Item_name}}));
    }
    void TriggerEventCityEffectLog(int32_t playerLevel, int32_t castleLevel) override {
        Log("cityEffect", Object({{"user_level", playerLevel}, {"castle_level", castleLevel}}));
    }

private:
    // The value to sum is the second of three arguments. Without one a null is sent in its place,
    // so that the parameters remain third.
    static void Log(const std::string& event, const JsonValue& parameters, JsonValue valueToSum = {}) {
        PhoneBridge::Call("Facebook", "logEvent", {event, valueToSum, parameters.Text()});
    }
};

// Sends an event's name and parameters only, with no separate value to sum. Numbers mostly go as
// text here; the float event and level_up keep theirs as numbers.
class FirebaseTracker final : public IAnalyicsTracker {
public:
    EnumAnalyticsType GetAnalyticsType() const override { return EnumAnalyticsType::Firebase; }
    // Without a value the parameters are {}, whereas the other two trackers send an empty content
    // id.
    void TriggerEvent(AnalyticsEvent event) override { Log(NameOf(event), Object({})); }
    void TriggerEvent(AnalyticsEvent event, const std::string& value) override { TriggerEvent(NameOf(event), value); }
    // The event's name serves as the key too: 1.5 for BuyMonthcardNum gives
    // {"BuyMonthcardNum":1.5}. Both temporary names live until Log returns.
    void TriggerEvent(AnalyticsEvent event, float value) override {
        Log(NameOf(event), Object({{NameOf(event).c_str(), value}}));
    }
    void TriggerEvent(const std::string& event, const std::string& value) override {
        Log(event, Object({{event.c_str(), value}}));
    }
    // The id is set first, so that the service knows the user when the event arrives; the login
    // below keeps the same order.
    void TriggerEventRegistCompleted(const std::string& userId) override {
        SetUser(userId);
        Log("CompletedRegist", Object({{"userId", userId}}));
    }
    void TriggerEventLoginComplete(const std::string& userId, const std::string& userName,
                                   const std::string& userLevel) override {
        SetUser(userId);
        Log("CompleteLogin", Object({{"userId", userId}, {"userName", userName}, {"userLevel", userLevel}}));
    }
    void TriggerEventTutorialCompleted() override { TriggerEvent(AnalyticsEvent::CompletedTutorial); }
    void TriggerEventAppLaunch() override { TriggerEvent(AnalyticsEvent::AppLaunch); }
    // The character is empty when there is no session, and the level is sent all the same.
    void TriggerEventAchievedLevel(int32_t level) override {
        Ptr<SessionSystem> session = HasSystems() ? Systems().Session() : nullptr;
        // One of the service's own events: it wants the level as a number.
        Log("level_up", Object({{"character", session != nullptr ? session->User().GameUid : ""}, {"level", level}}));
    }
    // Reported on every channel, unlike Facebook's checkout event, and the cost stays the text it
    // was given as.
    void TriggerEventClickPurchase(const std::string& cost, const std::string& itemId) override {
        Log("PurchaseGoods", Object({{"cost", cost}, {"itemId", itemId}}));
    }
    // TriggerEventPurchaseItem sends this same event name with other keys: itemId and cost here,
    // item_id and item_price there. A report over both has to know the two sets.
    void TriggerEventPurchased(const PurchaseTrackInfo& info) override {
        Log("IAP_Purchased", Object({{"cost", info.CostDollar}, {"itemId", info.ItemId}}));
    }
    void TriggerEventSpentCredit(int32_t credit, const std::string& type) override {
        Log("SpentCredits", Object({{"credit", std::to_string(credit)}, {"type", type}}));
    }
    // Player level 30 and castle level 12 go out as user_castle "30" and user_level "12". The
    // amount is called spend here and credit in TriggerEventSpentCredit, which tells the two
    // sources apart.
    void TriggerEventSpeedUp(int32_t playerLevel, int32_t castleLevel, int32_t type, int32_t spend) override {
        // This service's reports know it as spent credits, with the names of the two levels swapped.
        Log("SpentCredits", Object({{"user_castle", std::to_string(playerLevel)},
                                    {"user_level", std::to_string(castleLevel)},
                                    {"type", std::to_string(type)},
                                    {"spend", std::to_string(spend)}}));
    }
    // Sends no event: each property is a call of its own, and the user's id follows last.
    void TriggerEventUserProperty(const UserPropertyTrackInfo& info) override {
        // The flags are the words "True" and "False" with a capital; another spelling would be a
        // different value in the reports.
        const Field properties[] = {{"player_lv", std::to_string(info.PlayeyLevel)},
                                    {"city_lv", std::to_string(info.CityLevel)},
                                    {"vip_lv", std::to_string(info.VipLevel)},
                                    {"pay_lv", std::to_string(info.PayLevel)},
                                    {"platform", std::to_string(info.Platform)},
                                    {"isInGuide", info.IsInGuide ? "True" : "False"},
                                    {"isInAlliance", info.IsInAlliance ? "True" : "False"}};
        for (const Field& each : properties) PhoneBridge::Call("Firebase", "setUserProperty", {each.key, each.value});
        SetUser(info.UserId);
    }
    // The count of items isn't sent here, though Facebook's version of this event has it.
    void TriggerEventPurchaseItem(const PurchaseItemTrackInfo& info) override {
        Log("IAP_Purchased", Object({{"type", std::to_string(info.Type)},
                                     {"user_level", std::to_string(info.User_level)},
                                     {"castle_level", std::to_string(info.Castle_level)},
                                     {"item_id", info.Item_id},
                                     {"item_name", info.Item_name},
                                     {"item_price", std::to_string(info.Item_price)},
                                     {"spend", std::to_string(info.Spend)},
                                     {"entrance", info.Entrance}}));
    }

private:
    static void SetUser(const std::string& userId) { PhoneBridge::Call("Firebase", "setUserId", {userId}); }
    static void Log(const std::string& event, const JsonValue& parameters) {
        PhoneBridge::Call("Firebase", "logEvent", {event, parameters.Text()});
    }
};

// Sends each value as text, including levels and revenue. A plain event has a single parameter,
// af_content_id, which holds its value.
class AppsTracker final : public IAnalyicsTracker {
public:
    EnumAnalyticsType GetAnalyticsType() const override { return EnumAnalyticsType::AppsFlyer; }
    void TriggerEvent(AnalyticsEvent event) override { TriggerEvent(event, std::string()); }
    void TriggerEvent(AnalyticsEvent event, const std::string& value) override { TriggerEvent(NameOf(event), value); }
    // Turned into text first, so 1.5 arrives as "1.5" in quotes.
    void TriggerEvent(AnalyticsEvent event, float value) override { TriggerEvent(event, TextOf(value)); }
    void TriggerEvent(const std::string& event, const std::string& value) override {
        Send(event, Object({{"af_content_id", value}}));
    }
    void TriggerEventRegistCompleted(const std::string& userId) override {
        SendUser("af_complete_registration", userId);
    }
    // The name and the level are ignored; only the id reaches this service.
    void TriggerEventLoginComplete(const std::string& userId, const std::string&, const std::string&) override {
        SendUser("af_login", userId);
    }
    // Two literals can only match the overload that takes the event as text, so "1" becomes the
    // af_content_id.
    void TriggerEventTutorialCompleted() override { TriggerEvent("af_tutorial_completion", "1"); }
    void TriggerEventAchievedLevel(int32_t level) override {
        Send("af_level_achieved", Object({{"af_level", std::to_string(level)}}));
    }
    // The revenue is the dollar price as given, without a conversion to a number, so the currency
    // is fixed to USD.
    void TriggerEventPurchased(const PurchaseTrackInfo& info) override {
        Send("af_purchase",
             Object({{"af_content_id", info.ItemId}, {"af_revenue", info.CostDollar}, {"af_currency", "USD"}}));
    }

private:
    // The id has to come before the event, and is repeated inside it as a parameter.
    static void SendUser(const std::string& event, const std::string& userId) {
        PhoneBridge::Call("AppsFlyer", "setCustomerUserId", {userId});
        Send(event, Object({{"af_customer_user_id", userId}}));
    }
    static void Send(const std::string& event, const JsonValue& values) {
        PhoneBridge::Call("AppsFlyer", "sendEvent", {event, values.Text()});
    }
};

}  // namespace

// The classes are local to this file, so these three functions are the only way to get a tracker.
// Each call makes a new one.
Ref<IAnalyicsTracker> MakeFBTracker() { return Make<FBTracker>(); }
Ref<IAnalyicsTracker> MakeFirebaseTracker() { return Make<FirebaseTracker>(); }
Ref<IAnalyicsTracker> MakeAppsTracker() { return Make<AppsTracker>(); }
