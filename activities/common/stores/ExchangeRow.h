#pragma once
// Give this, get that: a row of up to four costs, the reward, and how often he may still exchange them. With a reminder
// he chooses which offers may light the event's red dot.
//
//   ShowRows<ExchangeRow>(mTableView, mActivity->Offers, [this](ExchangeRow& row, const Ref<MyOffer>& offer) {
//       row.Binding(offer, {this, [this, offer] { mActivity->SendExchange(offer->Id); }});
//   });

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ItemCardWithNumber;

struct ExchangeOffer : virtual Counted {
    struct Cost {
        static Cost OfItem(int32_t itemId, int64_t needed);

        Ref<ItemPresenterInfo> Held;  // its count is what he has, as of an item in the bag; none: it can't be paid
        int64_t Needed = 0;
    };

    std::vector<Cost> Costs;
    Ref<ItemPresenterInfo> Reward;
    int32_t Left = -1;      // exchanges; below 0: no limit
    bool IsChecked = true;  // he wants to be reminded

    bool HasCosts() const;
    bool IsSoldOut() const { return Left == 0; }
    bool IsWorthADot() const { return IsChecked && !IsSoldOut() && HasCosts(); }
};

// The question, with the costs and gains of these exchanges: "Do you want to exchange {0} for {1}?"
std::string ExchangeQuestion(std::string_view text,
                             const std::vector<std::pair<Ref<ExchangeOffer>, int32_t>>& offersAndTimes);

class ExchangeRow : public UIItem {
public:
    // Without `onChecked`, which comes after IsChecked has changed, there is no reminder.
    void Binding(const Ref<ExchangeOffer>& offer, Callback<> onExchange, Callback<> onChecked = nullptr);
    void MakeButtonBlue();  // else it is yellow

private:
    void OnBind(Binder& node) override;
    void BindCost(ItemCardWithNumber& card, const ExchangeOffer::Cost& cost, float side);
    void ShowState();
    void OnExchange();
    void OnCheck();

    Ref<Node> mCosts, mCheckBox;
    Ref<ItemCardWithNumber> mReward;
    Ref<StyledButton> mExchangeButton;
    Ref<StyledText> mCountLeft;
    Ref<Node> mTick;
    Ref<ExchangeOffer> mOffer;
    Callback<> mOnExchange, mOnChecked;
};

// The reminders of a list, saved on this device by their order in the list. All are on at first.
//
//   ExchangeReminders::Load("ThanksgivingRechargeNew_tips_", {offers.begin(), offers.end()});
namespace ExchangeReminders {
void Load(const std::string& key, const RefList<ExchangeOffer>& offers);
void Save(const std::string& key, const RefList<ExchangeOffer>& offers);
}  // namespace ExchangeReminders
