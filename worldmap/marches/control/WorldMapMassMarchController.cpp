/*
 * Keeps the list of the alliance's wars and sends the orders that concern rallies and their
 * members. A reply of the server rebuilds the whole list, while a speed-up or a member sent home
 * changes the existing objects, and TeamChanged then hands the list to its subscribers. Members
 * and teams are looked up by a plain search through the list.
 */
#include "worldmap/marches/control/WorldMapMassMarchController.h"

#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "net/Command.h"
#include "ui/core/UIManager.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

void WorldMapMassMarchController::ProcessAllianceWarTeams(const SFSArray& list, const SFSArray& friendList) {
    const auto append = [this](const SFSArray& wars) {
        for (const SFSObject& war : wars.Objects())
            AllianceWarTeams.emplace_back(Make<MassMarchTeamModel>())->ParseFrom(war);
    };
    AllianceWarTeams.clear();
    // These go in before the entries of the other list, so GetTeam and GetMember, which return the
    // first match, come across them first.
    if (Systems().Alliance()->Friend.Switch) append(friendList);
    append(list);
    TeamChanged.OnNext(AllianceWarTeams);
}

void WorldMapMassMarchController::ProcessPushMarchSpeedup(const SFSObject& push) {
    if (!push.ContainsKey("et") || !push.ContainsKey("uuid")) return;
    // "et" is in milliseconds and is kept in whole seconds: 1700000000999 becomes 1700000000.
    // Subscribers are told even if no member has this uuid.
    if (const Ptr<MassMarchTeamMemberModel> member = GetMember(push.EnsureGetUtfString("uuid")))
        member->ArrivalTime = static_cast<int32_t>(push.EnsureGetLong("et") / 1000);
    TeamChanged.OnNext(AllianceWarTeams);
}

Ptr<MassMarchTeamMemberModel> WorldMapMassMarchController::GetMember(const std::string& uuid) const {
    for (const Ref<MassMarchTeamModel>& war : AllianceWarTeams)
        for (const Ref<MassMarchTeamMemberModel>& member : war->MembersOfMySide())
            if (member->Uuid == uuid) return member;
    return nullptr;
}

Ptr<MassMarchTeamModel> WorldMapMassMarchController::GetTeam(const std::string& teamId) const {
    for (const Ref<MassMarchTeamModel>& war : AllianceWarTeams)
        if (war->HasTeam() && war->TeamId == teamId) return war;
    return nullptr;
}

// Returns 0 both for a full rally and for a team that is not in the list. With room for 500000
// soldiers and 420000 in it, the result is 80000.
int32_t WorldMapMassMarchController::GetRemainMassTeamSoldierCountByTeamId(const std::string& teamId) const {
    const Ptr<MassMarchTeamModel> team = GetTeam(teamId);
    return team ? team->MaxSoldiers - team->CurrSoldiers : 0;
}

bool WorldMapMassMarchController::CanStrongMassMarchOn(Ptr<BaseTileModel> model) {
    return model->TileType == EnumTileType::City || model->TileType == EnumTileType::AllianceArea;
}

// ---- orders ----

void WorldMapMassMarchController::SendAllianceTeamAttackCommand(const std::string& teamUid) {
    Command("alliance.team.attack").PutUtfString("teamUid", teamUid).Waiting().Send();
}

void WorldMapMassMarchController::SendAllianceTeamCancelCommand(const std::string& teamUid) {
    Command("alliance.team.cancel").PutUtfString("teamUid", teamUid).Waiting().Send();
}

void WorldMapMassMarchController::SendWorldMarchRetreatCommand(const std::string& uuid) {
    mParentSystem.MarchController().MarchRetreat(uuid);
}

void WorldMapMassMarchController::SendAlRefReturnCommand(const std::string& uuid, const std::string& teamID) {
    // Holds copies of both ids, because it runs only after the player has confirmed, when the
    // caller's strings may be gone.
    const auto send = [this, uuid, teamID] {
        const Ref<AlRefReturnCommand> command = Make<AlRefReturnCommand>(uuid);
        command->TeamId = teamID;
        command->ShowWaitingInterface = true;
        command->Send({this, [this, uuid, teamID] { OnMemberSentHome(uuid, teamID); }});
    };
    UIManager::CreateConfirmAlert(Lang::GetString("AssemblyExcludeConfirm"), {this, send});
}

void WorldMapMassMarchController::OnMemberSentHome(const std::string& uuid, const std::string& teamID) {
    // Looked up again by id, since a new list may have replaced the objects while the order was on
    // its way.
    const Ptr<MassMarchTeamModel> team = GetTeam(teamID);
    const auto isGone = [&](const Ref<MassMarchTeamMemberModel>& member) { return member->Uuid == uuid; };
    // The reinforcements are searched only if no member was erased; if neither list held the uuid,
    // nobody is told.
    if (team && (std::erase_if(team->Members, isGone) || std::erase_if(team->ReinforceList, isGone)))
        TeamChanged.OnNext(AllianceWarTeams);
}
