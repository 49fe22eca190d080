#include "alliance/views/members/MemberButtons.h"

MemberButtonList MemberButtonsFor(const MemberButtonCase& given) {
    using enum MemberAction;
    using Right = EnumAllianceAuthority;
    const bool isOther = !given.IsSelf, isHere = !given.IsCross;
    const bool isApplicant = isOther && given.TargetRank == 0;
    const bool isFellow = isOther && given.IsSameAlliance, isRanked = isFellow && given.TargetRank != 0;
    const bool isBelow = isRanked && given.TargetRank < given.OwnRank;
    const bool leads = given.OwnRank == AllianceLeaderRank;
    const bool trades = isFellow && given.OwnRank != 0 && given.HasTradeBuilding && isHere;

    MemberButton first{Transfer, "115916", isFellow && leads && given.Has(Right::TransferLeader)};  // "Hand over"
    if (isFellow && given.OwnRank >= 1 && !leads && given.TargetRank == AllianceLeaderRank)
        first = {Replace, "115251", given.Has(Right::ChangeLeader) && isHere};  // "Replace leader"
    if (isApplicant) first = {Accept, "115125", isHere};                        // "Accept"

    return {{
        first,
        // "Promote"
        {Promote, "115109", isRanked && given.TargetRank < given.OwnRank - 1 && given.Has(Right::ChangeMemberRank)},
        {Demote, "115110", isBelow && given.TargetRank > 1 && given.Has(Right::ChangeMemberRank)},  // "Demote"
        isApplicant ? MemberButton{Refuse, "115126", isHere}                                        // "Refuse"
                    : MemberButton{Kick, "115915", isBelow && given.Has(Right::KickMember)},        // "Remove member"
        {Profile, "108721", isOther},                                                               // "Profile"
        // A member whom the server sends without a rank counts as an applicant, but has written no message.
        isApplicant && !given.IsSameAlliance ? MemberButton{ReadMessage, "115502", isHere}  // "Message"
                                             : MemberButton{Trade, "108729", trades},       // "Trade"
        // "Troops sent", "Reinforce"
        {Reinforce, isRanked && given.HasMarchThere ? "108741" : "133169", isRanked && trades},
        {Mail, "101380", isOther && given.HasLetter && isHere},  // "Gift Letter"
        {Chat, "start_chat_text", isOther},
        {InviteMove, "115285", isRanked && given.Has(Right::SendInviteMoveCity) && isHere},      // "Invite to move"
        {ChooseKing, "110016", given.IsSameAlliance && leads && given.MayChooseKing && isHere},  // "Appoint king"
    }};
}
