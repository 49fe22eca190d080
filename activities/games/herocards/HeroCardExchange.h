#pragma once
// "Hero Cards": a game of memory against the clock, in which each pair found brings its card. Cards are traded with
// other players, and sets of them are exchanged for rewards.

#include "activities/common/stores/ExchangeRow.h"
#include "activities/common/stores/PlayerMarket.h"
#include "activities/framework/GameActivity.h"

namespace CardExchange {

struct HeroCardExchangeViewModel {  // the game
    void ParseFrom(const SFSObject& data);
    void TakeBoard(const SFSObject& data);  // the new board, if `data` has one
    bool IsInGame() const;
    bool HasCards() const;

    int64_t EndTime = 0;                         // world seconds
    int32_t MaxPayTimes = 0, CurPayTimes = 0;    // starts for gold: Max in all, and Cur that are left
    int32_t MaxFreeTimes = 0, CurFreeTimes = 0;  // free starts, likewise
    int32_t PageCount = 0;                       // boards in a game
    int32_t GoldCost = 0;                        // of a start
    std::vector<int32_t> CardMatrix;             // the card on each place; below 1 there is none
};

struct HeroCardExchangeExchangeModel : ExchangeOffer {
    int32_t Id = 0;
    // Max: how often he may exchange it, below 1 without a limit. Cur: how often he has done so, not how often he
    // still may, as in the game above.
    int32_t MaxExchange = 0, CurExchange = 0;
    ItemPresenterInfoList Rwd;  // all that it gives; Reward, the first, is shown
    bool Notify = false;        // his reminder, as the server last saved it
};

class HeroCardExchange : public GameActivity<SkinActivityInfoV2> {
public:
    explicit HeroCardExchange(const ActivityContext& context);

    static constexpr int32_t MinCardId = 1, MaxCardId = 52;

    const ItemPresenterInfoList PackageData;  // all cards, each with how many he has
    HeroCardExchangeViewModel ViewModel;
    RefList<HeroCardExchangeExchangeModel> ExchangeModels;
    const Ref<PlayerMarket> Market;
    Subject<> BoardChanged;     // another game, or another board
    Subject<> ExchangeChanged;  // also when a reminder was refused
    Subject<> RedPointChanged;  // also when he has won or traded a card

    bool HasFreeGame() const { return ViewModel.CurFreeTimes > 0; }
    bool HasExchange() const;
    Ref<ItemPresenterInfo> Card(int32_t id) const;  // none: there is no such card

    void GetMainViewData();  // requests ViewModel
    void Start(bool isBuy);  // begins a game; isBuy: for gold
    // Reports two places with equal cards, which then leave the board. `whenOver` is called however the request ends.
    void Commit(int32_t first, int32_t second, Callback<> whenOver);
    void GetExchangeData();  // requests ExchangeModels
    void ExchangeItem(const Ref<HeroCardExchangeExchangeModel>& rule);
    void NotifyItem(const Ref<HeroCardExchangeExchangeModel>& rule);  // switches his reminder over

    void OnCreate() override;
    std::string GetTipStr() override;
    // The new day's free games. A running game isn't disturbed: the page asks at its end, too.
    void RefreshPage() override {
        if (!ViewModel.IsInGame()) GetMainViewData();
    }

private:
    void TakeOwnCards(const SFSArray& owned);
    Ref<HeroCardExchangeExchangeModel> ParseRule(const SFSObject& data) const;
    void RefreshRedPoint();
};

}  // namespace CardExchange
