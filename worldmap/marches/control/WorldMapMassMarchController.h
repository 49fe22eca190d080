#pragma once
// The wars of the player's alliance, and what a rally's members and its leader may do.

#include "engine/reactive/Subject.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

class WorldMapMassMarchController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    // States of the building that a war is about, which the wars' list shows in its own way.
    static constexpr int32_t TerritoryStat_Error = -1;  // there is no building any more
    static constexpr int32_t TerritoryStat_6 = 6;       // enemies are taking it: EnumAreaState::Astate_Destroy

    RefList<MassMarchTeamModel> AllianceWarTeams;  // replaced by new objects at each reply
    Subject<RefList<MassMarchTeamModel>> TeamChanged;

    Ptr<MassMarchTeamModel> GetTeam(const std::string& teamId) const;
    Ptr<MassMarchTeamMemberModel> GetMember(const std::string& uuid) const;          // by the uuid of the march
    int32_t GetRemainMassTeamSoldierCountByTeamId(const std::string& teamId) const;  // nothing calls it
    static bool CanStrongMassMarchOn(Ptr<BaseTileModel> model);
    // Single attacks before rallies; no list is sorted so.
    static int32_t TeamSortProperty(const MassMarchTeamModel& model) { return model.HasTeam() ? 20000 : 10000; }
    static int32_t TeamSorter(const Ref<MassMarchTeamModel>& left, const Ref<MassMarchTeamModel>& right) {
        return TeamSortProperty(*left) - TeamSortProperty(*right);
    }

    void SendAllianceTeamAttackCommand(const std::string& teamUid);  // it sets out at once
    void SendAllianceTeamCancelCommand(const std::string& teamUid);
    void SendWorldMarchRetreatCommand(const std::string& uuid);
    void SendAlRefReturnCommand(const std::string& uuid, const std::string& teamID);  // asks, and sends a member home

    void ProcessAllianceWarTeams(const SFSArray& list, const SFSArray& friendList);
    void ProcessPushMarchSpeedup(const SFSObject& push);

private:
    void OnMemberSentHome(const std::string& uuid, const std::string& teamID);
};

// Sends home the troop of an ally, from a rally or from the player's city.
struct AlRefReturnCommand : SFSCommand {
    explicit AlRefReturnCommand(std::string uuid) : SFSCommand("al.ref.return"), Uuid(std::move(uuid)) {}
    void OnConstructBody(SFSObject& body) override {
        body.PutUtfString("uuid", Uuid);
        if (!TeamId.empty()) body.PutUtfString("teamId", TeamId);
    }
    std::string Uuid, TeamId;
};

// Sends home the troop of an ally from a building of the alliance.
struct AllianceTerritoryQianfanCommand : SFSCommand {
    explicit AllianceTerritoryQianfanCommand(std::string uuid)
        : SFSCommand("world.march.member.retreat"), Uuid(std::move(uuid)) {}
    void OnConstructBody(SFSObject& body) override { body.PutUtfString("uuid", Uuid); }
    std::string Uuid;
};
