/*
 * Builds the objects that tell the formation code what a selection of troops is for: a march to a
 * tile, a saved formation to edit, or an event's team. Marches start from a tile and run
 * InitProperty, which copies what matters about that tile into plain fields. Formations and teams
 * have no tile and are told apart by a formation index and a flag. The rally, join and
 * soldier-limited marches extend CreateNormalParam, and the editable teams go through
 * CreateTeamParam, so a change to either reaches several kinds.
 */
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "worldmap/territory/TerritoryTiles.h"

void MarchParams::InitProperty() {
    // A tile that matches neither cast leaves the target fields as they are, so on a new object
    // IsGathering() stays false.
    if (const Ptr<ResourceTileModel> field = Cast<ResourceTileModel>(DstTileModel)) {
        // Only these two tile types count as resource targets, but the owner and resource type are
        // copied for other tiles of this class too.
        TargetIsResourceTile = field->TileType == EnumTileType::Resource || field->TileType == EnumTileType::SuperMine;
        IsOtherPlayer = field->TileOwnerType == EnumTileOwnerType::PlayerOther;
        TargetResourceType = field->ResourceType;
    } else if (const Ptr<AllianceAreaMineTileModel> mine = Cast<AllianceAreaMineTileModel>(DstTileModel)) {
        // No tile type is checked here: the class alone makes it a resource target.
        TargetIsResourceTile = true;
        IsOtherPlayer = mine->TileOwnerType == EnumTileOwnerType::PlayerOther;
        TargetResourceType = mine->ResourceType;
        LeftResouceNumber = mine->Area().LiveQuantity();
    }
}

namespace MarchParamFactory {

namespace {

// The member pointer names the one flag to raise, so events differ only in index, method and flag.
// IsEditFormation comes already set from CreateEditFormationParam.
Ref<MarchParams> CreateTeamParam(int32_t index, EnumMarchMethodType method, bool MarchParams::* event) {
    const Ref<MarchParams> param = CreateEditFormationParam(index);
    param->MarchMethod = method;
    (*param).*event = true;
    return param;
}

}  // namespace

Ref<MarchParams> CreateNormalParam(const Ref<BaseTileModel>& tile, EnumMarchMethodType marchMethod) {
    const auto param = Make<MarchParams>();
    param->DstTileModel = tile;
    param->MarchMethod = marchMethod;
    // Needs DstTileModel to be set. The rally and limit fields that callers add later are not
    // touched by it.
    param->InitProperty();
    return param;
}

Ref<MarchParams> CreateMassMarchParam(const Ref<BaseTileModel>& tile, int32_t rallyTimeIndex, int32_t rallyTime,
                                      bool isStrongRally) {
    const Ref<MarchParams> param = CreateNormalParam(tile, EnumMarchMethodType::MethodRally);
    param->RallyTimeIndex = rallyTimeIndex;
    param->RallyTime = rallyTime;
    param->IsStrongRally = isStrongRally;
    return param;
}

Ref<MarchParams> CreateResourceMarchParam(const Ref<BaseTileModel>& tile, int32_t leftResource) {
    const auto param = Make<MarchParams>();  // with MethodBattle, which is also the method for gathering
    param->DstTileModel = tile;
    // Has to precede InitProperty. If the caller passes 200 and an alliance's mine holds 500, the
    // result is 500; set afterwards, 200 would win.
    param->LeftResouceNumber = leftResource;
    param->InitProperty();  // replaces leftResource for an alliance's mine
    return param;
}

Ref<MarchParams> CreateYuanZhuMarchParam(const Ref<BaseTileModel>& tile, int32_t maxSoldier) {
    const Ref<MarchParams> param = CreateNormalParam(tile, EnumMarchMethodType::MethodYuanSolider);
    param->MaxSoldier = maxSoldier;
    return param;
}

Ref<MarchParams> CreateJoinMassMarchParam(const Ref<BaseTileModel>& tile, const std::string& teamID,
                                          int32_t maxSoldier) {
    const Ref<MarchParams> param = CreateNormalParam(tile, EnumMarchMethodType::MethodUnion);
    param->TeamID = teamID;
    param->MaxSoldier = maxSoldier;
    return param;
}

Ref<MarchParams> CreateEditFormationParam(int32_t formationIndex) {
    const auto param = Make<MarchParams>();
    param->FormationIndex = formationIndex;
    param->IsEditFormation = true;
    return param;
}

Ref<MarchParams> CreateLadderMarchParam() {
    return CreateTeamParam(FormationContext::LADDER_FORMATION_INDEX, EnumMarchMethodType::MeathodLadder,
                           &MarchParams::IsLadderMarch);
}

Ref<MarchParams> CreateLadderNoEditableParam() {
    const auto param = Make<MarchParams>();
    param->FormationIndex = FormationContext::LADDER_FORMATION_INDEX;
    param->IsPeakBattle = true;
    return param;
}

Ref<MarchParams> CreateBattlePeakMarchParam() {
    return CreateTeamParam(FormationContext::PEAK_BATTLE_FORMATION_INDEX, EnumMarchMethodType::MethodPeakBattle,
                           &MarchParams::IsPeakBattle);
}

Ref<MarchParams> CreateSinglePVPMarchParam() {
    return CreateTeamParam(FormationContext::SINGLE_PVP_FORMATION_INDEX, EnumMarchMethodType::MethodSinglePVP,
                           &MarchParams::IsSinglePVP);
}

Ref<MarchParams> CreateWorldArenaMarchParam(bool canEdit) {
    // Index and method are the same in both cases, so the flag alone tells editing from viewing.
    // IsEditFormation is true for both.
    return CreateTeamParam(FormationContext::WORLD_ARENA_BATTLE_INDEX, EnumMarchMethodType::MethodWorldArenaBattle,
                           canEdit ? &MarchParams::IsWorldArenaBattle : &MarchParams::IsWorldArenaView);
}

// Servers know the smiley treasure's team by the world arena's index and method.
Ref<MarchParams> CreateSmileMarchParam() {
    // In the client the flag keeps this team apart: IsWorldArena() is false for it, while
    // IsEventTeam() is true.
    return CreateTeamParam(FormationContext::WORLD_ARENA_BATTLE_INDEX, EnumMarchMethodType::MethodWorldArenaBattle,
                           &MarchParams::IsSmileBattle);
}

}  // namespace MarchParamFactory
