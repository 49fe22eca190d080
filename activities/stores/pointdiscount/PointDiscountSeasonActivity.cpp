/*
 * Holds the points he has earned and the prices he has brought down with them, and keeps both in
 * step with the server. The event's data, the push for new points and the reply to a discount go
 * through the same ParseFrom, so a message may carry just what has changed. When the event leaves
 * its open state, the shop and the other listeners are told to show their prices anew.
 */
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"

#include "activities/framework/ActivityTypes.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/alerts/ToastOf.h"

namespace PointDiscountSeason {

ACTIVITY_MAKER(PointDiscountSeasonActivity, PointDiscountSeasonView)

namespace {

// Empty if the two lists have different lengths.
DiscountSteps StepsOf(const SFSObject& row) {
    // The pieces that Split returns are views into these two strings, which therefore have to stay
    // in variables until the steps are built.
    const std::string products = row.EnsureGetUtfString("ps"), points = row.EnsureGetUtfString("ss");
    const std::vector<std::string_view> productIds = Split(products, ','), needed = Split(points, ',');
    DiscountSteps steps;
    if (productIds.size() != needed.size()) return steps;
    // Products and points are matched by position: "a,b" with "10,20" gives a at 10 points and b
    // at 20. An empty product is dropped along with its points.
    for (size_t i = 0; i < productIds.size(); ++i)
        if (!productIds[i].empty()) steps.push_back({std::string(productIds[i]), NumberOrZero(needed[i])});
    return steps;
}

// The rows of a list that have all of these keys.
std::vector<SFSObject> CompleteRows(const SFSObject& data, const char* list, std::initializer_list<const char*> keys) {
    std::vector<SFSObject> rows = data.GetSFSArray(list).Objects();
    // Makes one pass per key, so a row that lacks one or more of them is gone at the end.
    for (const char* key : keys) std::erase_if(rows, [key](const SFSObject& row) { return !row.ContainsKey(key); });
    return rows;
}

}  // namespace

// Lists that the data lack stay as they are.
void PointDiscountSeasonDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("p", CurPoint);
    // A list that is sent replaces the whole map, so an empty one clears it.
    if (data.ContainsKey("d_a")) CurItemDiscountDic.Clear();
    for (const SFSObject& row : CompleteRows(data, "d_a", {"e_id", "p_id"}))
        CurItemDiscountDic[row.EnsureGetUtfString("e_id")] = row.EnsureGetUtfString("p_id");
    if (data.ContainsKey("p_a")) ProductIdPointDic.Clear();
    for (const SFSObject& row : CompleteRows(data, "p_a", {"p_id", "a_p"}))
        ProductIdPointDic[row.EnsureGetUtfString("p_id")] = row.EnsureGetInt("a_p");
    if (data.ContainsKey("c_a")) ProductDiscountConfig.Clear();
    for (const SFSObject& row : CompleteRows(data, "c_a", {"o_p_id", "ps", "ss"}))
        ProductDiscountConfig[row.EnsureGetUtfString("o_p_id")] = StepsOf(row);
}

void PointDiscountSeasonActivity::SendPointDiscountSeasonDiscountCmd(int32_t needPoint, const std::string& packId,
                                                                     Callback<> callback) {
    // Too few points end it here with a message: nothing is sent, and the callback doesn't run.
    if (Info.CurPoint.Value() < needPoint) return ToastOf(Lang::TooLowAScore);
    // Info takes in the reply first, so the callback already sees the new points and prices.
    const auto onReduced = [this, callback](const SFSObject& reply) {
        Info.ParseFrom(reply);
        callback();
    };
    Request("exchange.discount")
        .PutInt("n_p", needPoint)
        .PutUtfString("e_id", packId)
        .Waiting()
        .Send({this, onReduced});
}

// Lists how low each price can get.
std::string PointDiscountSeasonActivity::Rules() const {
    std::string lines;
    for (const auto& [product, steps] : Info.ProductDiscountConfig) {
        // StepsOf yields no steps for lists of different lengths, and back() below needs at least
        // one.
        if (steps.empty()) continue;
        const std::string fullPrice = IAPDataProvider::GetDisplayPrice(product);
        // Takes the last step as the cheapest, which rests on the order in which the server lists
        // them.
        const std::string lowestPrice = IAPDataProvider::GetDisplayPrice(steps.back().ProductId);
        lines += Lang::GetString(166123, fullPrice, lowestPrice) + "\n";  // "{0} can fall to {1}."
    }
    return lines + Lang::GetString(166128);  // "A pack that you have made cheaper stays so..."
}

// ---- the framework's hooks ----

void PointDiscountSeasonActivity::OnAddPushCommandHandler() {
    AddPushHandler("exchange.discount.add.point", {this, [this](const SFSObject& data) { Info.ParseFrom(data); }});
}

void PointDiscountSeasonActivity::OnExitState(EnumActivityState state) {
    if (state != EnumActivityState::Open) return;
    const auto tell = [] {
        MessageBroker::Publish(EnumActivityEventType::kEventPointDiscountSeason);  // the shop updates its prices
        Systems().IAP()->DataProvider.OnDataChanagedListener.OnNext(true);         // and so do the events
    };
    Timer::PostToEndOfFrame({this, tell});  // until then its prices hold
}

std::string PointDiscountSeasonActivity::GetTipStr() { return Lang::GetString(166119); }  // "Purchases earn points..."

}  // namespace PointDiscountSeason
