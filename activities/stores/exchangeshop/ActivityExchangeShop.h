#pragma once
// "Exchange Shop": two lists of rows, each of which turns one or two things into another, a limited number of times. A
// refresh brings new rows: a few are free and come back with time, others are paid.

#include <map>

#include "activities/common/stores/ExchangeRow.h"
#include "activities/framework/GameActivity.h"

namespace ExchangeShop {

enum class EnumActivityExchangeShopType : int32_t { Tool = 1, Hero = 2 };

// A part of the price of a row. Without a type it is none.
struct StructExchangeItem {
    int32_t exchangeId = 0;
    EnumRewardType exchangeType = EnumRewardType::R_UNKNOWN;
    int64_t exchangeNum = 0;

    void ParseFrom(const SFSObject& data);
    bool IsNone() const { return exchangeType == EnumRewardType::R_UNKNOWN; }
    int64_t GetCount() const;     // how many he has
    int32_t GetIdByType() const;  // 0 for types with only one thing, such as gold or a resource
    Ref<ItemPresenterInfo> Presenter(int64_t count) const;
};

struct ActivityExchangeShopItemModel : ExchangeOffer, ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool TakesEquipment() const;
    void UpdateHeld();  // what he has of its costs
    // How often he can pay for it, and with `isLimit` no more often than it can still be exchanged.
    int64_t GetExchangeMaxNum(bool isLimit) const;

    int32_t mExchangeId = 0;  // by which a single exchange names the row
    int32_t Place = 0;        // in the server's list, by which several are named
    std::vector<StructExchangeItem> Sources;
};

// One of the two lists, with its refreshes and its daily limit.
struct ActivityExchangeShopList {
    RefList<ActivityExchangeShopItemModel> Rows;
    int64_t RefreshTime = 0;  // world seconds: the next free refresh
    int32_t FreeRefreshCount = 0, FreeRefreshMax = 0;
    int32_t RefreshCount = 0, RefreshMax = 0;  // paid ones
    int32_t RefreshCost = 0;
    EnumRewardType RefreshCostType = EnumRewardType::R_GOLD;
    bool HasDailyLimit = false;
    int32_t ExchangedToday = 0, MostToday = 0;

    void ParseFrom(const SFSObject& data, EnumActivityExchangeShopType type);  // `data` has both lists
    // May be below 0. A single exchange is refused only at exactly 0.
    int32_t ExchangesLeft() const { return MostToday - ExchangedToday; }

    struct ExchangeItem {
        int32_t Id = 0;  // its place in the server's list, not the id of the row
        int32_t Num = 0;
    };
    std::vector<ExchangeItem> GetAllCanExchangeItems() const;  // the first rows get as much as they can
    std::vector<ExchangeItem> GetAllExchangeItems() const;     // all that is left, whatever he has
};

class ActivityExchangeShop : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    EnumActivityExchangeShopType CurType = EnumActivityExchangeShopType::Tool;  // the list on the page
    Subject<> ModelChanged;

    const ActivityExchangeShopList& List() const { return mLists.at(CurType); }
    void UpdateHeld();  // in the rows of both lists
    void SendGetInfoCommand();
    void SendRefreshCommand();
    void SendExchangeCommand(const ActivityExchangeShopItemModel& row);
    void SendExchangeAllCommand(const std::vector<ActivityExchangeShopList::ExchangeItem>& rows);
    static void UpdateConsumeData(const SFSObject& data);  // updates what is left of the things that he has paid with

    std::string GetTipStr() override;
    void OnAllSystemInitEnd() override;

private:
    void OnData(const SFSObject& reply);
    void OnExchanged(const SFSObject& reply);

    std::map<EnumActivityExchangeShopType, ActivityExchangeShopList> mLists{{EnumActivityExchangeShopType::Tool, {}},
                                                                            {EnumActivityExchangeShopType::Hero, {}}};
    bool mHasAskedForDot = false;
};

}  // namespace ExchangeShop
