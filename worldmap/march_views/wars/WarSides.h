#pragma once
// The two sides of a war, as its row and its detail view show them. The player's own side is on the left.

#include <optional>

#include "worldmap/marches/rallies/MassMarchTeamModel.h"

struct WarHead {
    std::string Name;                      // a sprite, or the uid of a player; empty: nobody
    std::optional<int32_t> PicVer;         // of a player
    std::optional<EnumTileType> Building;  // replaces both: a snapshot of the building

    bool operator==(const WarHead&) const = default;
    static WarHead FreePlace() { return {"general_add_04"}; }
};

struct WarParty {  // at the head of a side
    WarHead Head;
    std::string Name;
};

struct WarTeam {  // the players of a side
    int32_t Count = 0;
    std::vector<WarHead> Heads;
};

template <class Side>
struct BothSides {
    Side Left, Right;
};

namespace WarSides {

using War = const MassMarchTeamModel&;

bool IsTerritoryFight(War war);
bool IsSiege(War war);             // its building is being taken
bool HasLostItsBuilding(War war);  // nothing is known of it
bool IsRally(War war);
bool CheckAttacker(War war);  // whether the left side attacks; in a siege always true
// Once a rally has set out, members who aren't there yet no longer count.
bool CameTooLate(War war, const MassMarchTeamMemberModel& member, int32_t now);
int32_t Defenders(War war);  // the number of reinforcements, and one for the player whom they help

BothSides<WarParty> Parties(War war);
BothSides<WarTeam> Teams(War war, int32_t now, int32_t memberMax);  // of a rally or a siege

}  // namespace WarSides
