#include "alliance/views/members/MemberButtons.h"

MemberButtonList MemberButtonsFor(const MemberButtonCase& member) {
    using enum MemberAction;
    using Right = EnumAllianceAuthority;
    const bool isOther = !member.IsSelf, isHere = !member.IsCross;
    const bool isApplicant = isOther && member.TargetRank == 0;
    const bool isFellow = isOther && member.IsSameAlliance, isRanked = isFellow && member.TargetRank != 0;
    const bool isBelow = isRanked && member.TargetRank < member.OwnRank;
    const bool leads = member.OwnRank == AllianceLeaderRank;
    const bool trades = isFellow && member.OwnRank != 0 && member.HasTradeBuilding && isHere;

    MemberButton first{Transfer, "115916", isFellow && leads && member.Has(Right::TransferLeader)};  // "Hand over"
    if (isFellow && member.OwnRank >= 1 && !leads && member.TargetRank == AllianceLeaderRank)
        first = {Replace, "115251", member.Has(Right::ChangeLeader) && isHere};  // "Replace leader"
    if (isApplicant) first = {Accept, "115125", isHere};                         // "Accept"

    return {{
        first,
        // "Promote"
        {Promote, "115109", isRanked && member.TargetRank < member.OwnRank - 1 && member.Has(Right::ChangeMemberRank)},
        {Demote, "115110", isBelow && member.TargetRank > 1 && member.Has(Right::ChangeMemberRank)},  // "Demote"
        isApplicant ? MemberButton{Refuse, "115126", isHere}                                          // "Refuse"
                    : MemberButton{Kick, "115915", isBelow && member.Has(Right::KickMember)},         // "Remove member"
        {Profile, "108721", isOther},                                                                 // "Profile"
        // A member whom the server sends without a rank counts as an applicant, but has written no message.
        isApplicant && !member.IsSameAlliance ? MemberButton{ReadMessage, "115502", isHere}  // "Message"
                                              : MemberButton{Trade, "108729", trades},       // "Trade"
        // "Troops sent", "Reinforce"
        {Reinforce, isRanked && member.HasMarchThere ? "108741" : "133169", isRanked && trades},
        {Mail, "101380", isOther && member.HasLetter && isHere},  // "Gift Letter"
        {Chat, "start_chat_text", isOther},
        {InviteMove, "115285", isRanked && member.Has(Right::SendInviteMoveCity) && isHere},       // "Invite to move"
        {ChooseKing, "110016", member.IsSameAlliance && leads && member.MayChooseKing && isHere},  // "Appoint king"
    }};
}
