#include "alliance/war/AllianceWeaponAreaDetailViewAdapter.h"

#include "alliance/core/AllianceCommon.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"

int32_t AllianceWeaponAreaDetailViewAdapter::GetMaxPlayerCount() const {
    return WorldMapAllianceWarViewController::GetAllianceTeamMemberMax();
}

// By rank, as none of the rights that a leader can change covers it.
bool AllianceWeaponAreaDetailViewAdapter::CanDismiss() const { return Me().AllianceRank > AllianceRankType::Rank_3; }
