#include "alliance/views/members/MemberButtons.h"

std::array<MemberButton, 11> MemberButtonsFor(const MemberButtonCase& the) {
    using enum MemberAction;
    using Right = EnumAllianceAuthority;
    const bool isOther = !the.IsSelf, isHere = !the.IsCross;
    const bool isApplicant = isOther && the.TargetRank == 0;
    const bool isFellow = isOther && the.IsSameAlliance, isRanked = isFellow && the.TargetRank != 0;
    const bool isBelow = isRanked && the.TargetRank < the.OwnRank;
    const bool leads = the.OwnRank == AllianceLeaderRank;
    const bool trades = isFellow && the.OwnRank != 0 && the.HasTradeBuilding && isHere;

    MemberButton first{Transfer, "115916", isFellow && leads && the.Has(Right::TransferLeader)};  // "Hand over"
    if (isFellow && the.OwnRank >= 1 && !leads && the.TargetRank == AllianceLeaderRank)
        first = {Replace, "115251", the.Has(Right::ChangeLeader) && isHere};  // "Replace leader"
    if (isApplicant) first = {Accept, "115125", isHere};                      // "Accept"

    return {{
        first,
        // "Promote"
        {Promote, "115109", isRanked && the.TargetRank < the.OwnRank - 1 && the.Has(Right::ChangeMemberRank)},
        {Demote, "115110", isBelow && the.TargetRank > 1 && the.Has(Right::ChangeMemberRank)},  // "Demote"
        isApplicant ? MemberButton{Refuse, "115126", isHere}                                    // "Refuse"
                    : MemberButton{Kick, "115915", isBelow && the.Has(Right::KickMember)},      // "Remove member"
        {Profile, "108721", isOther},                                                           // "Profile"
        // A member whom the server sends without a rank counts as an applicant, but has written no message.
        isApplicant && !the.IsSameAlliance ? MemberButton{ReadMessage, "115502", isHere}  // "Message"
                                           : MemberButton{Trade, "108729", trades},       // "Trade"
        // "Troops sent", "Reinforce"
        {Reinforce, isRanked && the.HasMarchThere ? "108741" : "133169", isRanked && trades},
        {Mail, "101380", isOther && the.HasLetter && isHere},  // "Gift Letter"
        {Chat, "start_chat_text", isOther},
        {InviteMove, "115285", isRanked && the.Has(Right::SendInviteMoveCity) && isHere},    // "Invite to move"
        {ChooseKing, "110016", the.IsSameAlliance && leads && the.MayChooseKing && isHere},  // "Appoint king"
    }};
}
