/*
 * Handles offers to exchange things: whether he can pay, the wording of the question, the row on
 * the page and the saved reminders. Binding makes a card for each cost and subscribes to the count
 * of what he holds; a change recolours that card and goes on to ShowState, which sets the button,
 * the number left and the tick from the offer. The row exchanges and saves nothing itself but
 * calls the callbacks it was given. Load and Save carry IsChecked between the offers and the
 * device.
 */
#include "activities/common/stores/ExchangeRow.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/RewardSpec.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

// ---- the offer ----

ExchangeOffer::Cost ExchangeOffer::Cost::OfItem(int32_t itemId, int64_t needed) {
    return {Bag().EnsureGetItemById(itemId), needed};
}

// One cost without a held thing makes the offer unpayable. An offer with no costs at all counts as
// payable, as all_of is true for an empty list.
bool ExchangeOffer::HasCosts() const {
    return std::ranges::all_of(Costs,
                               [](const Cost& cost) { return cost.Held && cost.Held->Count.Value() >= cost.Needed; });
}

// ---- the question ----

namespace {

using ExchangedGoods = std::vector<std::pair<std::string, int64_t>>;

void AddExchanged(ExchangedGoods& goods, const ItemPresenterInfo& thing, int64_t count) {
    // The same thing in several offers is listed once, with the sum: 5 and then 10 give 15. A
    // vector keeps the order in which the names first came, where a map would sort them.
    const auto known = std::ranges::find(goods, thing.Name(), &ExchangedGoods::value_type::first);
    if (known == goods.end())
        goods.emplace_back(thing.Name(), count);
    else
        known->second += count;
}

std::string ListExchanged(const ExchangedGoods& goods) {
    std::string list;
    for (const auto& [name, count] : goods) {
        if (!list.empty()) list += Lang::Comma();
        list += RewardSpec::WithCount(name, count);
    }
    return list;
}

}  // namespace

std::string ExchangeQuestion(std::string_view text,
                             const std::vector<std::pair<Ref<ExchangeOffer>, int32_t>>& offersAndTimes) {
    ExchangedGoods costs, rewards;
    for (const auto& [offer, times] : offersAndTimes) {
        // The numbers are for one exchange, so a cost of 3 that is paid 4 times adds 12. A cost
        // without a held thing has no name to list.
        for (const ExchangeOffer::Cost& cost : offer->Costs)
            if (cost.Held) AddExchanged(costs, *cost.Held, cost.Needed * times);
        if (offer->Reward) AddExchanged(rewards, *offer->Reward, offer->Reward->Count.Value() * times);
    }
    return Lang::GetString(text, ListExchanged(costs), ListExchanged(rewards));
}

// ---- the row ----

namespace {

void ShowCost(ItemCardWithNumber& card, const ExchangeOffer::Cost& cost) {
    constexpr int64_t maxCounted = 999;  // a longer number, as of gold, has no room beside what is needed
    // Held must be set here; Binding makes cards only for costs that have it.
    const int64_t owned = cost.Held->Count.Value();
    const bool isEnough = owned >= cost.Needed;
    // What he owns decides the form, not what is needed: up to 999 the card shows its condition
    // number, from 1000 on only the needed amount in the same sense of colour.
    if (owned > maxCounted)
        card.SetCommonNumber(Format(isEnough ? ItemCardWithNumber::GreenColor : ItemCardWithNumber::RedColor,
                                    ResourcePresentSpec::GetFormattedResourceString(cost.Needed)));
    else
        card.SetConditionNumber(cost.Needed,
                                isEnough ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::Warning);
    card.SetNumberVisible(true);
}

// 0 left reads as sold out, 3 as three left over, and -1 gives no text, as there is no limit.
std::string TextOfLeft(const ExchangeOffer& offer) {
    if (offer.IsSoldOut()) return Lang::GetString(Lang::SoldOut);
    return offer.Left < 0 ? "" : Lang::GetString(Lang::LeftOver, offer.Left);
}

}  // namespace

void ExchangeRow::OnBind(Binder& node) {
    node("mMaterialNode", mCosts)("mRewardNode", mReward);
    node("Right/mBtnBuy", mExchangeButton, &ExchangeRow::OnExchange)("Right/mLblCount", mCountLeft);
    node("Right/mLblTips", mCheckBox, &ExchangeRow::OnCheck)("Right/mLblTips/Box/mSprDuiGou", mTick);
}

void ExchangeRow::Binding(const Ref<ExchangeOffer>& offer, Callback<> onExchange, Callback<> onChecked) {
    constexpr size_t maxCosts = 4;
    constexpr float rewardSide = 84;
    // Ends the subscriptions of the offer bound before; otherwise its counts would go on redrawing
    // a row that now shows another.
    WhileBound().Clear();
    mOffer = offer;
    mOnExchange = std::move(onExchange);
    mOnChecked = std::move(onChecked);
    mReward->SetContextScaleSize({rewardSide, rewardSide});
    mReward->SetContext(offer->Reward);

    std::vector<ExchangeOffer::Cost> costs;
    // Only the cards stop at four. HasCosts still tests every cost, including those that get no
    // card.
    for (const ExchangeOffer::Cost& cost : offer->Costs)
        if (cost.Held && costs.size() < maxCosts) costs.push_back(cost);
    // Four cards of 72 would take 288 side by side; at 62 they take 248.
    const float costSide = costs.size() < maxCosts ? 72 : 62;
    ShowItems<ItemCardWithNumber>(mCosts, costs, [&](ItemCardWithNumber& card, const ExchangeOffer::Cost& cost) {
        BindCost(card, cost, costSide);
    });
    // Needed even with the subscriptions, since a row without cards has no count that could bring
    // it about.
    ShowState();
}

void ExchangeRow::BindCost(ItemCardWithNumber& card, const ExchangeOffer::Cost& cost, float side) {
    constexpr float numberHeight = 28;
    card.SetContextScaleSize({side, side});
    card.SetContext(cost.Held);
    // A side of 72 gives -36 - 28 = -64, a side of 62 gives -59.
    card.SetNumberPos({0, -side / 2 - numberHeight, 0});  // on the picture its colours can't be read
    // One count matters to its own card and also to the button, which depends on all costs. The
    // cost is copied, since the list in Binding is gone when a count changes later.
    const auto onCount = [this, card = Ref(&card), cost] {
        ShowCost(*card, cost);
        ShowState();
    };
    cost.Held->Count.Subscribe({this, onCount}).AddTo(WhileBound());
}

void ExchangeRow::MakeButtonBlue() { mExchangeButton->SetStyle(ButtonStyleEnum::SmallTextButtonBlue); }

void ExchangeRow::ShowState() {
    // Only a sold-out offer stops the press. One that he can't pay is just gray, so that a press
    // still reaches OnExchange and brings the toast.
    mExchangeButton->SetInteractable(!mOffer->IsSoldOut());
    ImageExtension::SetGrayForChildren(mExchangeButton->GetNode(), !mOffer->HasCosts());
    mCountLeft->SetText(TextOfLeft(*mOffer));
    mCheckBox->SetActive(static_cast<bool>(mOnChecked));
    mTick->SetActive(mOffer->IsChecked);
}

void ExchangeRow::OnExchange() {
    if (mOffer->HasCosts()) return mOnExchange();
    ToastOf(Lang::TooFewOfThisItem);
}

void ExchangeRow::OnCheck() {
    mOffer->IsChecked = !mOffer->IsChecked;
    ShowState();
    // Called untested, because ShowState hides the box when there is no callback.
    mOnChecked();
}

// ---- the reminders ----

void ExchangeReminders::Load(const std::string& key, const RefList<ExchangeOffer>& offers) {
    const std::string stored = UserDefaultSecured::GetStringForKeyWithUserId(key);
    // The marks are views into `stored`, which must therefore live as long as they do.
    const std::vector<std::string_view> marks = Split(stored, ',');
    // Marks belong to offers by position. After "1,0," the first offer is on, the second off, and
    // a third, which has no mark, on.
    for (size_t i = 0; i < offers.size(); ++i)
        offers[i]->IsChecked = i >= marks.size() || marks[i].empty() || marks[i] == "1";
}

void ExchangeReminders::Save(const std::string& key, const RefList<ExchangeOffer>& offers) {
    std::string marks;
    // The last mark has a comma too. Load takes an empty piece as on, so the one after that comma
    // does no harm if the list has grown.
    for (const Ref<ExchangeOffer>& offer : offers) marks += offer->IsChecked ? "1," : "0,";
    UserDefaultSecured::SetStringForKeyWithUserId(key, marks);
    UserDefaultSecured::Flush();
}
