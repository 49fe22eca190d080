/*
 * Builds the requests about heroes and sends none of them: each function returns a Command with
 * its name and parameters filled in, to which the caller adds its handlers before sending.
 * Requests about one card start from AboutUuid, which puts its id under "uuid". Amounts per id go
 * through CountRecords, so that cards and pieces travel in the same form.
 */
#include "heroes/core/HeroCommands.h"

#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace {

Command AboutUuid(const char* name, const std::string& uuid) { return Command(name).PutUtfString("uuid", uuid); }

}  // namespace

// Makes one record for each id, in the order of the map. With the default key, {2001: 3} becomes
// [{"i": 2001, "c": 3}]; an empty map gives an empty array, not a null one.
SFSArray CountRecords(const HeroCardCounts& counts, const char* idKey) {
    SFSArray records;
    for (const auto& [id, count] : counts) {
        SFSObject record;
        record.PutInt(idKey, id);
        record.PutInt("c", count);
        records.AddSFSObject(record);
    }
    return records;
}

Command HeroUpgradeCommand(const std::string& heroUuid, const HeroCardCounts& expCards) {
    return AboutUuid("hero.levelup", heroUuid).PutSFSArray("h_exp_l", CountRecords(expCards));
}

Command HeroStarUpgradeCommand(const std::string& heroUuid, const ItemPresenterInfoList& consumeMaterials) {
    Command command = AboutUuid("hero.evolve", heroUuid);
    std::vector<std::string> mats;
    for (const Ref<ItemPresenterInfo>& each : consumeMaterials) {
        // Cards go into "mats" as text, so an IdKey of 2001 with a count of 2 becomes "2001:2".
        if (const Ptr<HeroMaterialCardInfo> material = Cast<HeroMaterialCardInfo>(each))
            mats.push_back(Format("{0}:{1}", material->IdKey, material->Count.Value()));
        if (!Cast<ItemInfo>(each)) continue;  // a star takes one kind of item at most
        // The server is told the bag's stack, not the item's kind, so the id is first turned into
        // the UUID of that stack. Without a stack or UUID the parameter is left out.
        const Ptr<ItemInfo> stack = Bag().EnsureGetItemById(each->Id);
        if (stack && !stack->UUID.empty()) command.PutUtfString("item_uuid", stack->UUID);
    }
    return command.PutSFSArray("mats", mats);
}

Command HeroRankUpgradeCommand(const std::string& heroUuid, const HeroCardCounts& rankCards,
                               const std::vector<std::string>& heroUuids, const HeroCardCounts& pieces) {
    Command command = AboutUuid("hero.rank.levelup", heroUuid);
    // The server gets no such list when it is empty; it gets the others even then.
    if (!rankCards.IsEmpty()) command.PutSFSArray("h_rank_l", CountRecords(rankCards));
    return command.PutSFSArray("uuids", heroUuids).PutSFSArray("pieces", CountRecords(pieces));
}

Command HeroComposeCommand(const std::string& pieceUuid, int32_t num) {
    return AboutUuid("hero.call.up", pieceUuid).PutInt("num", num);
}
Command HeroRebornCommand(const std::string& uuid, int32_t type) {
    return AboutUuid("hero.jail.revive", uuid).PutInt("type", type);
}
Command HeroDonateCmd(const std::vector<std::string>& heroUuids) {
    return Command("hero.donation").PutSFSArray("heroes", heroUuids);
}
Command HeroDonateViewCmd() { return Command("hero.donation.view"); }
Command HeroJailBeheadCmd(const std::string& uuid) { return AboutUuid("hero.jail.behead", uuid); }
Command HeroJailRepatriateCmd(const std::string& uuid) { return AboutUuid("hero.jail.repatriate", uuid); }
