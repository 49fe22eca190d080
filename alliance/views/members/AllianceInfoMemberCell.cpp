/*
 * Shows players two to a row, for the search lists and the members' list alike. AddRows cuts a
 * list into pairs and adds a row for each, ShowPlayers hands the players to the row's cells, and
 * SetMemberInfo fills a cell. The cell keeps its member, so a click passes on the one it shows at
 * that moment.
 */
#include "alliance/views/members/AllianceInfoMemberCell.h"

#include "alliance/views/AllianceViewParts.h"
#include "app/localization/TimeTexts.h"
#include "ui/richtext/AsTyped.h"

void AllianceInfoMemberCell::OnBind(Binder& node) {
    node("", [this] { OnClicked(mMember); });
    node("head_part/m_head", mHead)("head_part/m_own_part", mOwnMark)("head_part/mSprAgent", mProfession);
    node("Texts/m_nameTxt", mName)("Texts/m_offLineTime", mTime)("Texts/Power/m_powerValue", mPower);
    node("Texts/mGranted", mGrantedMark);
}

void AllianceInfoMemberCell::SetMemberInfo(const Ref<AllianceMemberModel>& member, bool mayShowTime) {
    mMember = member;
    mHead->SetPlayerInfo(member->Uid, member->PicVer);
    mProfession->SetActive(member->Profession > 0);
    // The icon's name is built from the number, as "agent_3" for 3. Without a profession no icon
    // is requested.
    if (member->Profession > 0) Alliances::ShowIcon(mProfession, Format("agent_{0}", member->Profession));
    mName->SetText(AsTyped(member->Name));
    mPower->SetText(NumberText(member->Power, "N0"));
    // Means something only if OffLineTime is set: with 940 at the time 1000 he has been away for
    // 60 seconds. With 0 it would be the whole timestamp, which isTimeKnown keeps off the screen.
    const int32_t secondsAway = TimeHelper::GetWorldTimestampInSec() - member->OffLineTime;
    const bool isTimeKnown = member->Online || member->OffLineTime > 0;
    mTime->SetActive(mayShowTime && isTimeKnown && member->AdapterIsDisplayTime());
    mTime->SetText(member->Online ? Lang::GetString(Lang::Online)
                                  : TimeHelper::GetTimePassDescriptionBySeconds(secondsAway));
    // None has to be set explicitly, or a cell that showed someone online would stay green for the
    // next player.
    mTime->SetColorOverride(member->Online ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
    mOwnMark->SetActive(member->IsSelf());
    mGrantedMark->SetActive(member->AdapterGranted);
}

void AllianceInviteCell::AddRows(RowList& rows, const RefList<AllianceMemberModel>& players, const Look& look) {
    for (size_t i = 0; i < players.size(); i += playersInRow) {
        // Five players give rows that start at 0, 2 and 4, and min cuts the last one to a single
        // player. An empty list adds no row.
        const size_t end = std::min(i + playersInRow, players.size());
        const RefList<AllianceMemberModel> ofRow(players.begin() + i, players.begin() + end);
        // The lambda owns copies, because ofRow ends with this pass of the loop and look belongs
        // to the caller.
        rows.Add<AllianceInviteCell>([ofRow, look](AllianceInviteCell& row) { row.ShowPlayers(ofRow, look); });
    }
}

void AllianceInviteCell::OnBind(Binder& node) {
    node("Slot{0}", mSlots, playersInRow)("Slot{0}/Cell", mMembers, playersInRow);
}

void AllianceInviteCell::ShowPlayers(const RefList<AllianceMemberModel>& players, const Look& look) {
    for (size_t i = 0; i < mMembers.size(); ++i) {
        const bool isUsed = i < players.size();
        // An odd player at the end keeps an empty but active slot beside him, which holds his
        // place in the row. With IsCentered that slot is switched off too, and he has the row to
        // himself.
        mSlots[i]->SetActive(isUsed || !look.IsCentered);
        mMembers[i]->SetActive(isUsed);
        mMembers[i]->OnClicked = look.OnClicked;
        if (isUsed) mMembers[i]->SetMemberInfo(players[i], look.ShowsTime);
    }
}
