// Items that give a status, and what stands in their way: a running status of the same group.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "config/general/GoodsTables.h"
#include "config/general/PresentationTables.h"
#include "config/types/ItemIds.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

// Items that give a status are used one at a time, without the common checks.
class ItemUseEffectStatusHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;

    void OnReadyUseItem(const ItemUse& use) override {
        const int32_t id = use.Item->Id;
        if ((id == ItemIds::ArenaBoost1 || id == ItemIds::ArenaBoost2) && !User().IsCrossingArena())
            ToastOf("crossArena_buff_desc2");  // "This works only in the arena."
        else if (id == ItemIds::StealthScout)
            ToastOf("new_goods_201816");  // "Use this item on the map, at a city under a..."
        else
            Ask({use.Item, 1, use.Reffer});
    }
    void OnConfrimUsing(const ItemUse& use) override { SendItemUseCommand(use); }
};

// A status lasts for a time, or for a number of uses.
bool IsStatusRunning(const StatusConfigLine& status) {
    if (status.Effect_Times < 1) return GameEffects().IsActivedStatus(status.Id);
    return Systems().Buff()->DataController().GetLeftEffectCountsToolStatus(status.Id) > 0;
}

// The first running status of the same group. In a Group number the hundreds are the group, the rest is the rank.
Ptr<const StatusConfigLine> RunningRival(const StatusConfigLine& status) {
    for (const StatusConfigLine& other : StatusConfig::DataList())
        if (other.Group / 100 == status.Group / 100 && IsStatusRunning(other)) return &other;
    return nullptr;
}

bool IsOwnCityInRelic() {
    const int64_t location = Systems().Player()->WorldInfoDataProvider.WorldInfo.SelfLocationId;
    return WorldMapSpec::IsTileInRelic(WorldMapSpec::LocationIdToLogicPosition(location));
}

void AskToReplace(const StatusConfigLine& running, const ItemInfo& item, Callback<> replace) {
    const auto goods = GoodsConfig::GetDataById(running.Goodid);
    const std::string name = Lang::GetString(goods ? goods->Name : running.Name);
    // "{0} is still active. Replace it with {1}?..."
    UIManager::CreateConfirmAlert(Lang::GetString(162086, name, item.Name()), std::move(replace));
}

}  // namespace

bool CheckUseStateTool(const ItemInfo& item, Callback<> goOn) {
    // What a running status of its group means; 1: nothing. All statuses of ours are ranked.
    enum Overlap { Ranked = 0, Stacks = 2, Excludes = 3 };
    const auto status = StatusConfig::GetDataById(item.GetBuffStatus());
    if (!status) return false;
    const int32_t overlap = status->Overlap;
    const auto rival = overlap == Ranked || overlap == Stacks || overlap == Excludes ? RunningRival(*status) : nullptr;
    if (rival && overlap == Stacks) return false;
    if (item.Config->IsProtectItem() && IsOwnCityInRelic()) {
        ToastOf("E40018");  // "No shield can be raised on this ground."
        return true;
    }
    if (!rival) return false;
    if (overlap == Excludes || status->Group < rival->Group)
        UIManager::CreateConfirmAlert(Lang::GetString(101433));  // "A stronger effect of this kind is already active."
    else
        AskToReplace(*rival, item, std::move(goOn));
    return true;
}

void RegisterStatusHandler(ItemUseHandlerAgent& agent, ItemSystem& system) {
    agent.RegisterItemUseHandler(HandlerType::UseEffectStatus, Make<ItemUseEffectStatusHandler>(system));
}
