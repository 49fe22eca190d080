#pragma once
// The actions on the member's panel. Both players decide what its eleven buttons do, and which of them can be pressed.

#include <array>

#include "alliance/core/AllianceAuthorityMgr.h"

struct MemberButtonCase {
    int32_t OwnRank = 0, TargetRank = AllianceApplicantRank;
    bool IsSelf = false, IsSameAlliance = false;
    bool IsCross = false;           // the viewer's alliance comes from another server
    bool HasTradeBuilding = false;  // an Embassy: reinforcing others needs it, too
    bool HasLetter = false, HasMarchThere = false, MayChooseKing = false;
    Function<bool, EnumAllianceAuthority> Has;
};

// clang-format off
enum class MemberAction {
    Transfer, Replace, Accept, Promote, Demote, Kick, Refuse, Profile, Trade, ReadMessage, Reinforce, Mail, Chat, InviteMove,
    ChooseKing
};
// clang-format on

struct MemberButton {
    MemberAction Action;
    const char* LabelKey;
    bool IsEnabled;
};

using MemberButtonList = std::array<MemberButton, 11>;
MemberButtonList MemberButtonsFor(const MemberButtonCase& member);

namespace Alliances {
// Removes a member once the player has confirmed it. Closes the panel at once, unless his Command Centre is too low.
void AskToKick(const std::string& uid, const std::string& name, const std::string& allianceId, const Callback<>& close);
}  // namespace Alliances
