#include "alliance/war/AllianceWeaponAreaDetailViewAdapter.h"

#include "alliance/core/AllianceCommon.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"

int32_t AllianceWeaponAreaDetailViewAdapter::GetMaxPlayerCount() const {
    return WorldMapAllianceWarViewController::GetAllianceTeamMemberMax();
}

bool AllianceWeaponAreaDetailViewAdapter::CanDismiss() const {
    return Alliances::Me().AllianceRank > AllianceRankType::Rank_3;
}
