/*
 * Runs a game of card pairs, the market where players trade the cards, and the exchange of card
 * sets for rewards. All three share PackageData, one entry for each card whose Count is what the
 * player owns: pairs raise it, exchanges lower it, and the market lists the same entries. Replies
 * change ViewModel, PackageData or ExchangeModels first, then the red point, and then signal the
 * views. A board exists only while a game's EndTime lies ahead.
 */
#include "activities/games/herocards/HeroCardExchange.h"

#include "activities/games/herocards/HeroCardExchangeView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace CardExchange {

ACTIVITY_MAKER(HeroCardExchange, HeroCardExchangeView)

namespace {

constexpr int32_t noCard = -1;  // on a place of the board

// Ids run through the suits in blocks of 13. Card 14 gives (14 - 1) / 13 + 1 = suit 2 and (14 - 1)
// % 13 + 1 = rank 1. The list is in id order without gaps, which Card() needs to find a card by
// its index.
ItemPresenterInfoList AllCards() {
    constexpr int32_t ranks = 13;
    ItemPresenterInfoList cards;
    for (int32_t id = HeroCardExchange::MinCardId; id <= HeroCardExchange::MaxCardId; ++id) {
        const std::string suit = Lang::GetString(Format("hero_card_suit_{0}", (id - 1) / ranks + 1));
        const std::string rank = Lang::GetString(Format("hero_card_rank_{0}", (id - 1) % ranks + 1));
        cards.push_back(Make<VirtualItemInfo>(Lang::GetString("hero_card_name", rank, suit),
                                              Lang::GetString("hero_card_desc"),
                                              Format("HeroCardExchange_Card_{0}", id), 0));
        cards.back()->Id = id;
    }
    return cards;
}

// Fits the general player market to this event: it supplies the cards, the request names and
// texts, and the form of the parameters. Here filters and ids travel as integers.
class HeroCardTradePokerProvider : public PlayerMarket {
public:
    explicit HeroCardTradePokerProvider(HeroCardExchange& event) : PlayerMarket(event, names), mEvent(event) {}
    ItemPresenterInfoList Things() const override { return mEvent.PackageData; }
    std::string QuestionToBuy(int32_t price) const override {
        // A currency id of 0 stands for gold, which has its own question and no item name to
        // insert.
        if (CurPayItemId == 0) return Lang::GetString("hero_card_buy_gold", price);
        return Lang::GetString(166297, price, Currency().Name);  // "Buy this card for {0} {1}{0:|s}?"
    }
    // Currency isn't sold from here; the player is only told that he has too few.
    void OfferCurrency(int32_t) const override {
        UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooFewOfThisItem));
    }

private:
    static constexpr Names names = {.Info = "hero.card.exchange.exchange.info",
                                    .Buy = "hero.card.exchange.house.buy",
                                    .ShelvesOn = "hero.card.exchange.shelves.on",
                                    .ShelvesOff = "hero.card.exchange.shelves.off",
                                    .Unlock = "hero.card.exchange.shelves.unlock",
                                    .ChooseToFind = "166306",   // "Find a Card"
                                    .ChooseToSell = "166296",   // "Sell a Card"
                                    .AskToSell = "166301",      // "Name your price. Players pay with: {0}"
                                    .AskToTakeOff = "166305",   // "Take this card off your shelf?"
                                    .MostPurchases = "166300",  // "You can buy no more than {0} {0:card|cards} in..."
                                    .MostSales = "166299",      // "You can sell no more than {0} {0:card|cards}..."
                                    .Bought = "",
                                    .PutOn = "166307",  // "Your card is on sale."
                                    .TakenOff = ""};

    void WriteQuery(Command& command, const Query& query) const override {
        constexpr int32_t unfiltered = 999;
        command.PutInt("page", query.Page);
        // No filter is sent as 999, and any other as its enum value. The card's id follows only
        // when filtering by card, and as text.
        command.PutInt("type", query.By == Filter::None ? unfiltered : static_cast<int32_t>(query.By));
        if (query.By == Filter::Thing) command.PutUtfString("extra", std::to_string(query.ThingId));
    }
    void WriteId(Command& command, const char* key, const std::string& id) const override {
        // The market handles ids as strings, while these requests take a number.
        command.PutInt(key, NumberOrZero(id));
    }

    const HeroCardExchange& mEvent;
};

}  // namespace

// ---- the game ----

void HeroCardExchangeViewModel::ParseFrom(const SFSObject& data) {
    // The number of places on the board, which gets its full size even when no game is running.
    constexpr size_t places = 20;
    data.Read("f_r", CurFreeTimes).Read("f_m", MaxFreeTimes).Read("g_r", CurPayTimes).Read("g_m", MaxPayTimes);
    data.Read("p_n", PageCount).Read("g_c", GoldCost);
    // The server sends milliseconds, but IsInGame compares seconds. Dividing drops the fraction,
    // so 90,999 becomes 90.
    EndTime = data.EnsureGetLong("e_t") / 1000;
    // The board is emptied before IsInGame is asked, so an ended game leaves no old cards behind.
    // EndTime must be set by then, because IsInGame reads it.
    CardMatrix.assign(places, noCard);
    if (IsInGame()) TakeBoard(data);  // the server may still count the last second
}

void HeroCardExchangeViewModel::TakeBoard(const SFSObject& data) { data.Take("g_c_i", CardMatrix); }

// The comparison is strict: in the second of EndTime itself the game is already over.
bool HeroCardExchangeViewModel::IsInGame() const { return EndTime > TimeHelper::GetWorldTimestampInSec(); }

// Cleared places hold noCard, which is -1 and below the first id, so they don't count.
bool HeroCardExchangeViewModel::HasCards() const {
    return std::ranges::any_of(CardMatrix, [](int32_t card) { return card >= HeroCardExchange::MinCardId; });
}

HeroCardExchange::HeroCardExchange(const ActivityContext& context)
    : GameActivity(context), PackageData(AllCards()), Market(Make<HeroCardTradePokerProvider>(*this)) {}

// Gives null for an id outside the range, noCard included, so callers have to check the result.
Ref<ItemPresenterInfo> HeroCardExchange::Card(int32_t id) const {
    return id < MinCardId || id > MaxCardId ? nullptr : PackageData[id - MinCardId];
}

void HeroCardExchange::GetMainViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        ViewModel.ParseFrom(reply);
        // When the reply has no list of cards, the counts stay as they were.
        if (const SFSArray owned = reply.GetSFSArray("p_i")) TakeOwnCards(owned);
        RefreshRedPoint();
        BoardChanged.OnNext();
    };
    Request("hero.card.exchange.panel").Loading().Send({this, onPanel});
}

// The counts are cleared first because a card that is missing from the list would otherwise keep
// its old count. Unknown ids are skipped.
void HeroCardExchange::TakeOwnCards(const SFSArray& owned) {
    for (const Ref<ItemPresenterInfo>& card : PackageData) card->Count.SetValue(0);
    for (const SFSObject& each : owned.Objects())
        if (const Ref<ItemPresenterInfo> card = Card(each.EnsureGetInt("id")))
            card->Count.SetValue(each.EnsureGetInt("c"));
}

void HeroCardExchange::Start(bool isBuy) {
    const auto onStarted = [this](const SFSObject& reply) {
        ViewModel.EndTime = reply.EnsureGetLong("e_t") / 1000;
        // Drops the last game's cards before the new board is read, so none of them can survive
        // into this game.
        ViewModel.CardMatrix.clear();
        ViewModel.TakeBoard(reply);
        reply.Take("r_g", Me().Gold);
        // A free start is counted first, even if he paid for this one.
        int32_t& starts = HasFreeGame() ? ViewModel.CurFreeTimes : ViewModel.CurPayTimes;
        // The reference points at the counter chosen above, so this changes the model itself. It
        // stops at 0 rather than going negative.
        starts = std::max(starts - 1, 0);
        RefreshRedPoint();
        BoardChanged.OnNext();
    };
    Request("hero.card.exchange.start").PutBool("buy", isBuy).Waiting().Send({this, onStarted});
}

// Submits two turned places. The server decides whether they match; whenOver is passed on to the
// request for when it ends.
void HeroCardExchange::Commit(int32_t first, int32_t second, Callback<> whenOver) {
    // The card is noted before sending, because the board may be replaced before the reply comes.
    // at() throws if the place is outside the board.
    const int32_t pair = ViewModel.CardMatrix.at(first);
    const auto onPair = [this, first, second, pair](const SFSObject& reply) {
        // A found pair earns one card, not two, and does so even if the board has changed
        // meanwhile.
        if (const Ref<ItemPresenterInfo> card = Card(pair); card && reply.EnsureGetBool("is_r"))
            card->Count.SetValue(card->Count.Value() + 1);
        std::vector<int32_t>& board = ViewModel.CardMatrix;
        // Only places that still hold the noted card are cleared. If places 3 and 7 held card 12
        // and a new game has put card 5 on place 3, that place is left alone. The size check
        // covers a board that is shorter or empty by now.
        for (const auto place : {static_cast<size_t>(first), static_cast<size_t>(second)})
            if (place < board.size() && board[place] == pair) board[place] = noCard;  // it may be another game by now
        RefreshRedPoint();
        // Only some replies bring a whole board. It replaces the local one after the pair was
        // cleared, and the views are told at once.
        if (!reply.ContainsKey("g_c_i")) return;
        ViewModel.TakeBoard(reply);
        BoardChanged.OnNext();
    };
    Request("hero.card.exchange.submit")
        .PutUtfString("c_i", Format("{0};{1}", first, second))
        .AtFirstEnd(std::move(whenOver))
        .LeadsTo(nullptr, {this, [this] { BoardChanged.OnNext(); }})  // the pair, face down again, leaves the board
        .Waiting()
        .Send({this, onPair});
}

// ---- sets of cards for rewards ----

bool HeroCardExchange::HasExchange() const {
    // One rule that is worth a dot is enough; with no rules loaded there is none.
    return std::ranges::any_of(ExchangeModels, [](const auto& rule) { return rule->IsWorthADot(); });
}

// Has to be called after each change to starts, card counts or rules, since the dot is stored and
// not computed on demand.
void HeroCardExchange::RefreshRedPoint() {
    BoolNotify().SetValue(HasFreeGame() || HasExchange());
    RedPointChanged.OnNext();
}

Ref<HeroCardExchangeExchangeModel> HeroCardExchange::ParseRule(const SFSObject& data) const {
    const auto rule = Make<HeroCardExchangeExchangeModel>();
    data.Read("id", rule->Id).Read("h", rule->Notify);
    data.Read("l_c", rule->MaxExchange).Read("b_c", rule->CurExchange);
    // IsChecked is what the box shows, Notify what the server has confirmed. They start out equal.
    rule->IsChecked = rule->Notify;
    // Left is set only for a rule with a limit. With a limit of 5 and 2 exchanges made it is 3,
    // and with more made than allowed it is 0. Without a limit it keeps its default.
    if (rule->MaxExchange > 0) rule->Left = std::max(rule->MaxExchange - rule->CurExchange, 0);
    for (const SFSObject& cost : data.GetSFSArray("c_l").Objects())
        rule->Costs.push_back({Card(cost.EnsureGetInt("id")), cost.EnsureGetInt("num")});
    rule->Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
    // The first reward stands for the whole rule. If there is none, Reward stays unset and
    // GetExchangeData leaves the rule out.
    if (!rule->Rwd.empty()) rule->Reward = rule->Rwd.front();
    return rule;
}

void HeroCardExchange::GetExchangeData() {
    const auto onRules = [this](const SFSObject& reply) {
        // A reply without the list keeps the rules already loaded, but the views are still told.
        if (const SFSArray rules = reply.GetSFSArray("r_l")) {
            ExchangeModels.clear();
            for (const SFSObject& each : rules.Objects())
                if (const auto rule = ParseRule(each); rule->Reward) ExchangeModels.push_back(rule);
            // The sort is stable, so rules with equal ids stay in the order they were sent.
            std::ranges::stable_sort(ExchangeModels, {}, [](const auto& rule) { return rule->Id; });
        }
        RefreshRedPoint();
        ExchangeChanged.OnNext();
    };
    Request("hero.card.exchange.reward.panel").Send({this, onRules});
}

void HeroCardExchange::ExchangeItem(const Ref<HeroCardExchangeExchangeModel>& rule) {
    const auto onExchanged = [this, rule] {
        // The cards are taken off locally, without a new panel. A cost whose card is unknown has
        // no Held and is skipped, and no count drops below 0.
        for (const ExchangeOffer::Cost& cost : rule->Costs)
            if (cost.Held) cost.Held->Count.SetValue(std::max<int64_t>(cost.Held->Count.Value() - cost.Needed, 0));
        ++rule->CurExchange;
        // Left is lowered only while above 0, so it can't turn negative.
        if (rule->Left > 0) --rule->Left;
        ToastOf("exchange_code_result_1");  // "It worked. Here is your gift!"
        RefreshRedPoint();
        ExchangeChanged.OnNext();
    };
    Request("hero.card.exchange.reward.get")
        .PutInt("id", rule->Id)
        .Waiting()
        .Send(Rewarding("ra", {this, onExchanged}));
}

void HeroCardExchange::NotifyItem(const Ref<HeroCardExchangeExchangeModel>& rule) {
    // The request names no state: the server switches the reminder over.
    const auto onSet = [rule] { rule->Notify = !rule->Notify; };
    // Runs when the request is over, whether or not the server agreed. After success Notify has
    // been switched over and the box follows it; after a refusal Notify is unchanged and the box
    // goes back.
    const auto onEnd = [this, rule] {
        rule->IsChecked = rule->Notify;  // when the server refuses, the box shows the old state again
        RefreshRedPoint();
        ExchangeChanged.OnNext();
    };
    Request("hero.card.exchange.reward.hint")
        .PutInt("id", rule->Id)
        .Finally({this, onEnd})
        .Waiting()
        .Send({this, onSet});
}

void HeroCardExchange::OnCreate() {
    GameActivity::OnCreate();
    // Trading changes which cards he holds, and so which rules he can afford, so the dot follows
    // the market too.
    Market->Changed.Subscribe({this, &HeroCardExchange::RefreshRedPoint}).AddTo(Disposables);
}

// With 3 boards the text gets 2. A PageCount of 0, as before the first panel, gives 0 and not -1.
std::string HeroCardExchange::GetTipStr() {
    // The text counts only the boards that follow the first one.
    return Lang::GetString(166290, std::max(ViewModel.PageCount - 1, 0));  // "Turn two cards at a time..."
}

}  // namespace CardExchange
