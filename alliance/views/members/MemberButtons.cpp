/*
 * Decides from a MemberButtonCase alone what the buttons of a member's panel do and which can be
 * pressed. The small predicates sort the two players into applicant, fellow member and leader;
 * FirstButton and MemberButtonsFor combine these with ranks and rights. Nothing is stored or sent,
 * so equal input gives equal buttons as long as Has answers the same.
 */
#include "alliance/views/members/MemberButtons.h"

namespace {

bool IsApplicant(const MemberButtonCase& member) {
    return !member.IsSelf && member.TargetRank == AllianceApplicantRank;
}
bool IsFellow(const MemberButtonCase& member) { return !member.IsSelf && member.IsSameAlliance; }
bool IsViewerLeader(const MemberButtonCase& member) { return member.OwnRank == AllianceLeaderRank; }

// An applicant can be accepted. Members with a rank see Replace on their own leader, and all other
// cases show Transfer, which only the leader can press, on a fellow member. So the leader's own
// panel has a disabled Transfer.
MemberButton FirstButton(const MemberButtonCase& member) {
    using enum MemberAction;
    using Right = EnumAllianceAuthority;
    if (IsApplicant(member)) return {Accept, "115125", !member.IsCross};  // "Accept"
    const bool isOwnLeader = IsFellow(member) && member.TargetRank == AllianceLeaderRank;
    if (isOwnLeader && member.OwnRank >= 1 && !IsViewerLeader(member))
        return {Replace, "115251", member.Has(Right::ChangeLeader) && !member.IsCross};  // "Replace leader"
    // "Hand over"
    return {Transfer, "115916", IsFellow(member) && IsViewerLeader(member) && member.Has(Right::TransferLeader)};
}

}  // namespace

MemberButtonList MemberButtonsFor(const MemberButtonCase& member) {
    using enum MemberAction;
    using Right = EnumAllianceAuthority;
    const bool isOther = !member.IsSelf, isHere = !member.IsCross;
    const bool isApplicant = IsApplicant(member);
    const bool isRanked = IsFellow(member) && member.TargetRank != AllianceApplicantRank;
    // Strictly below: nobody can demote or remove a member of his own rank. Promoting needs a gap
    // of two, so that the member stays below the viewer. With own rank 4, a member of rank 2 can
    // rise to 3, but one of rank 3 can only be demoted.
    const bool isBelow = isRanked && member.TargetRank < member.OwnRank;
    const bool trades = IsFellow(member) && member.OwnRank != 0 && member.HasTradeBuilding && isHere;

    // The order is that of the buttons on the panel. An entry left out would still compile, but
    // the last button would then have a null label, so the array's size must change along with
    // this list.
    return {{
        FirstButton(member),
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
        {InviteMove, "115285", isRanked && member.Has(Right::SendInviteMoveCity) && isHere},  // "Invite to move"
        {ChooseKing, "110016",
         member.IsSameAlliance && IsViewerLeader(member) && member.MayChooseKing && isHere},  // "Appoint king"
    }};
}
