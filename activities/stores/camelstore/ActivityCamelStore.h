#pragma once
// "Camel Store": he picks some of the goods and pays for all of them with one pack, which depends on their number.

#include "activities/framework/GameActivity.h"

struct PackOffer;

namespace CamelStore {

// A pack that pays for a number of goods.
struct ExchangeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Read("count", Count).Read("e_id", ExchangeID); }
    PackOffer Offer() const;

    int32_t Count = 0;
    std::string ExchangeID;
};

struct ItemModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string ID;  // unique within this store
    Ref<ItemPresenterInfo> Item;
};

struct ActivityCamelStorePanelModel {
    void ParseFrom(const SFSObject& data);
    Ptr<const ExchangeModel> GetExchangeModel(size_t picks) const;  // the smallest that covers them, or null
    size_t MostPicks() const { return ExchangeItems.empty() ? 0 : ExchangeItems.back()->Count; }

    int64_t NextRefreshTime = 0;                                     // world milliseconds: when the goods are replaced
    int32_t CurrentFreeRefreshCount = 0, TotalFreeRefreshCount = 0;  // free ones that are left, and in all
    int32_t RefreshPrice = 0;
    RefList<ExchangeModel> ExchangeItems;  // by their counts
    RefList<ItemModel> Items;
};

class ActivityCamelStore : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    ActivityCamelStorePanelModel Panel;
    Subject<> PanelChanged;  // also after a purchase or a refusal: both clear his picks

    void SendGetCmd();
    void SendRefreshCmd();  // free while he has free refreshes
    // Announces the goods, and then starts the payment.
    void SendBuyCmd(const RefList<ItemModel>& goods, const PackOffer& pack);

    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnData(const SFSObject& reply);
    void OnRefused(const std::string& code);
};

}  // namespace CamelStore
