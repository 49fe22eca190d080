/*
 * Turns the server's reply about alliance science, together with the alliance's present territory
 * effects, into rows that are ready to show. A request fills the list through InitData and then
 * tells the caller. InitData rebuilds the list from nothing: a title, the boosts of the territory,
 * those of the sciences, and a guide if the reply names no science.
 */
#include "effects/status/AllianceBuffCellDataController.h"

#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/general/AllianceTables.h"
#include "net/Command.h"

bool AllianceBuffCellDataController::HasActivedBuff() const {
    return std::ranges::any_of(ListAllianceBuffCellData, [](const AllianceBuffCellData& data) {
        return data.Type != EnumAllianceBuffCellType::Title;
    });
}

void AllianceBuffCellDataController::SendAllianceScienceBuffCommand(Callback<> onDone) {
    const auto onReply = [this, onDone](const SFSObject& reply) {
        // The list must be filled before onDone runs, so that the callback finds the new rows.
        InitData(reply);
        onDone();
    };
    Command("get.new.alliance.science.buff").Loading().Send({this, onReply});
}

void AllianceBuffCellDataController::AddBuff(std::string_view title, std::string_view desc, std::string_view value,
                                             std::string_view icon) {
    // Title and desc arrive as keys and are translated here; the value is put into the translated
    // description.
    ListAllianceBuffCellData.push_back({EnumAllianceBuffCellType::TerritoryBuff, Lang::GetString(title),
                                        Lang::GetString(desc, value), std::string(icon)});
}

void AllianceBuffCellDataController::InitData(const SFSObject& param) {
    // Cleared before the test, so a missing reply leaves no rows at all, not even the title.
    ListAllianceBuffCellData.clear();
    if (!param) return;
    ListAllianceBuffCellData.push_back({EnumAllianceBuffCellType::Title, Lang::GetString(161064)});  // "Territory"

    constexpr int32_t output = 45000, gathering = 45001;
    const std::vector<SFSObject> researched = param.GetSFSArray("territory_buffs").Objects();
    AllianceSystem& alliance = *Systems().Alliance();
    const AllianceTerritoryDataProvider& territory = alliance.TerritoryDataProvider;
    // Either effect brings in both rows; an id without a config row is skipped.
    if (territory.IsActivedNormalEffect() || territory.IsActiviedGatherEffect())
        for (int32_t id : {output, gathering})
            if (const auto row = Territory_EffectConfig::GetDataById(id))
                AddBuff(row->Title, row->Description, row->K2, row->Icon);
    // A science that the provider doesn't know, or that has no config, gets no row.
    for (const SFSObject& each : researched)
        if (const auto science = alliance.ScienceDataProvider.GetAllianceScienceModelByID(each.EnsureGetInt("item_id"));
            science && science->Config)
            AddBuff(science->Config->Name, science->Config->Description, science->Para2, science->Config->Icon);
    // This tests the reply, not the rows made so far. With an active territory effect and no
    // researched boosts, the guide therefore follows the output and gathering rows.
    if (researched.empty())
        ListAllianceBuffCellData.push_back({.Type = EnumAllianceBuffCellType::TerritoryBuffGuide,
                                            .Title = Lang::GetString(161078),  // "No territory boost works for you..."
                                            .IconName = "corps_territory_buff",
                                            .Researched = param.EnsureGetBool("have_tbuff"),
                                            .HasCorpsCommand = param.EnsureGetBool("have_territory")});
}
