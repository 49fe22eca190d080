/*
 * Draws one war as a row: a band with the two sides, the heads of both teams where there are
 * teams, and a state line with title and progress. AllianceWarCell::Binding fills the whole row
 * from the model, then a timer redraws only the progress each second. The band can stand apart
 * from the row: it takes a war through SetData and hands each of its two sides a party, a place
 * and a jump target. Row height and team display rest on one shared test, so they can't disagree.
 */
#include "worldmap/march_views/wars/AllianceWarCell.h"

#include "engine/time/Timer.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/display/RenderTextureImageHandle.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/march_views/wars/AllianceWarDetailView.h"
#include "worldmap/march_views/wars/WarSides.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"
#include "worldmap/marches/TargetHeadUtils.h"

namespace {

class AllianceWarTeamHead : public UIItem {
public:
    // The picture is tried in order: a player's portrait, a sprite found by name, then a
    // building's picture over that. A cell may have shown another war before, so each path has to
    // replace or clear what the last one left.
    void Binding(const WarHead& head) {
        mSnapshot = nullptr;  // one that is still loading would cover the new head
        // Without both a picture version and a name it is no player, and the name then serves as
        // the key of a sprite.
        const bool isPlayer = head.PicVer && !head.Name.empty();
        if (isPlayer) return mPlayerHead->SetPlayerInfo(head.Name, *head.PicVer);
        const Ptr<Sprite> picture = TargetHeadUtils::GetTargetHeadSpriteByName(head.Name);
        mPlayerHead->SetOverrideSprite(picture);
        if (!picture) mPlayerHead->ImgHead()->SetOverrideSprite(nullptr);  // not that of the last war
        if (head.Building) TargetHeadUtils::SetBuildSpriteByName(*head.Building, mPlayerHead, mSnapshot);
    }

private:
    void OnBind(Binder& node) override { node("mPlayerHead", mPlayerHead); }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<RenderTextureImageHandle> mSnapshot;
};

// HeightFor and Binding both ask this, so a row is tall exactly when its teams are active. A siege
// has teams in any case, a rally only until its building is lost.
bool ShowsTeams(const MassMarchTeamModel& war) {
    return WarSides::IsSiege(war) || (WarSides::IsRally(war) && !WarSides::HasLostItsBuilding(war));
}

// The order of the tests matters. A siege is named first, whichever side is ours; a rally against
// us is "Defence", and only our own attacks are told apart as rally or single attack.
const char* TitleOfWar(const MassMarchTeamModel& war) {
    if (WarSides::IsSiege(war)) return "115311";                    // "Siege"
    if (!war.MySideIsAttacker()) return "reslevel_name_4";          // "Defence"
    return WarSides::IsRally(war) ? "sience_Mass_name" : "108607";  // "Rally", "Attack"
}

}  // namespace

// ---- the band ----

class AllianceWarSide : public UIItem {
public:
    int64_t JumpTo = 0;  // 0: only to the map
    int32_t BattleField = 0;

    // Without a place the text is emptied, so that no coordinates of an earlier war stay behind.
    void ShowParty(const WarParty& party, bool attacks, std::optional<int64_t> place) {
        mHead->Binding(party.Head);
        mRole->SetText(Lang::GetString(attacks ? "115233" : "115234"));  // "Attacker", "Defender"
        mName->SetText(AsTyped(party.Name));
        mPlace->SetText(place ? WorldMapSpec::GetFormattedLocation(*place, 0, WorldMapSpec::EnumLocationFormat::Flat)
                              : "");
    }

private:
    void OnBind(Binder& node) override {
        node("Head", mHead)("jump_btn/mLabel", mRole)("jump_btn/mName", mName)("jump_btn/mPos", mPlace);
        node("jump_btn", [this] {
            // The jumper is made first, as a local with its own target, so nothing of this object
            // is read after BackToUIMain has left the view.
            const QuestJumper jumper = WorldMapJumper(JumpTo, BattleField);
            UIManager::BackToUIMain();
            jumper.Goto();
        });
    }

    Ref<AllianceWarTeamHead> mHead;
    Ref<StyledText> mRole, mName, mPlace;
};

void AllianceWarCellUpper::OnBind(Binder& node) { node("left_part", mLeft)("right_part", mRight); }

void AllianceWarCellUpper::SetData(const MassMarchTeamModel& war) {
    const bool isSiege = WarSides::IsSiege(war), attacks = WarSides::CheckAttacker(war);
    // The left side is our own, except in a siege, where it is the attacker's point. If we defend,
    // the left therefore gets TargetId and the right AttackId.
    const bool fromTheLeft = isSiege || war.MySideIsAttacker();
    const int64_t leftPoint = fromTheLeft ? war.AttackId : war.TargetId,
                  rightPoint = fromTheLeft ? war.TargetId : war.AttackId;
    // Once the building is lost, neither side shows coordinates.
    const auto unlessLost = [&](int64_t place) {
        return WarSides::HasLostItsBuilding(war) ? std::nullopt : std::optional(place);
    };
    const BothSides<WarParty> parties = WarSides::Parties(war);
    mLeft->ShowParty(parties.Left, attacks, unlessLost(leftPoint));
    mRight->ShowParty(parties.Right, !attacks, unlessLost(rightPoint));
    mLeft->JumpTo = isSiege ? 0 : leftPoint;
    mRight->JumpTo = rightPoint;
    mLeft->BattleField = mRight->BattleField = war.CrossServer;
}

// ---- the row ----

float AllianceWarCell::HeightFor(const MassMarchTeamModel& war) {
    // Static, because the list needs the height of a row before there is a cell to ask.
    constexpr float withTeams = 260, withoutTeams = 180;
    return ShowsTeams(war) ? withTeams : withoutTeams;
}

void AllianceWarCell::OnBind(Binder& node) {
    node("attacker_bg", mAttackerBackground, &AllianceWarCell::OnClickDetail);
    node("defender_bg", mDefenderBackground, &AllianceWarCell::OnClickDetail);
    node("upper_node", mBand);
    node("Teams", mTeams)("Teams/btn_team_detail", mDetailButton, &AllianceWarCell::OnClickDetail);
    node("Teams/btn_team_detail/Joined", mJoinedMark);
    node("Teams/Own/Heads", mOwnHeads)("Teams/Own/Count", mOwnCount);
    node("Teams/Other/Heads", mOtherHeads)("Teams/Other/Count", mOtherCount);
    node("State", mState)("State/Title", mTitle)("State/Progress", mProgress)("State/Progress/Text", mStatus);
}

// mWar has to be set first, since ShowTeams, ShowProgress and the timer read the war from there.
void AllianceWarCell::Binding(const Ref<MassMarchTeamModel>& war) {
    mWar = war;
    const bool isRally = WarSides::IsRally(*war), isSiege = WarSides::IsSiege(*war), attacks = war->MySideIsAttacker();
    // Sieges, and rallies for which IsTerritoryFight holds, get the attacker's background even if
    // our side defends.
    const bool looksAttacking = attacks || isSiege || (isRally && WarSides::IsTerritoryFight(*war));
    const bool isKnown = !WarSides::HasLostItsBuilding(*war);  // else there is only the band
    mBand->SetData(*war);
    // At most one background is active. Both are click areas too, so with a lost building neither
    // is there to be pressed.
    mAttackerBackground->SetActive(isKnown && looksAttacking);
    mDefenderBackground->SetActive(isKnown && !looksAttacking);
    mTeams->SetActive(ShowsTeams(*war));
    if (ShowsTeams(*war)) ShowTeams();

    mState->SetActive(isKnown);
    mTitle->SetText(Lang::GetString(TitleOfWar(*war)));
    // ShowProgress doesn't set both bar and text in each case: a siege sets only the text, a
    // finished march only the bar. What it leaves alone must not come from the war shown before.
    mProgress->SetValue(0);
    mStatus->SetText("");
    // The timer belongs to this binding, not to the cell. The direct call below fills the line at
    // once instead of leaving it empty until the first tick.
    Timer::Every(1, {this, &AllianceWarCell::ShowProgress}).AddTo(WhileBound());
    ShowProgress();
}

void AllianceWarCell::ShowTeams() {
    const BothSides<WarTeam> teams = WarSides::Teams(*mWar, TimeHelper::GetWorldTimestampInSec(),
                                                     WorldMapAllianceWarViewController::GetAllianceTeamMemberMax());
    const bool isSiege = WarSides::IsSiege(*mWar);
    ShowItems<AllianceWarTeamHead>(mOwnHeads, teams.Left.Heads);
    ShowItems<AllianceWarTeamHead>(mOtherHeads, teams.Right.Heads);
    mOwnCount->SetText(std::to_string(teams.Left.Count));
    // A siege has no count on the right and no detail button, in line with OnClickDetail, which
    // ignores sieges.
    mOtherCount->SetText(isSiege ? "" : std::to_string(teams.Right.Count));
    mDetailButton->SetActive(!isSiege);
    mJoinedMark->SetActive(mWar->IsTakePart);
}

// The first case that fits wins. With CreateTime 1000, WaitTime 1300 and MarchTime 1420, at 1060
// it assembles with 240 of 300 seconds left, at 1360 it marches with 60 of 120 left, and from 1421
// the bar is full.
void AllianceWarCell::ShowProgress() {
    const MassMarchTeamModel& war = *mWar;
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    const auto showPhase = [&](const char* key, int32_t start, int32_t end) {
        mProgress->SetValue(TroopParts::Progress(end - now, end - start));
        mStatus->SetText(Lang::GetString(key, TimeHelper::GetHourTimeStringBySeconds(end - now)));
    };
    if (WarSides::IsSiege(war))
        mStatus->SetText(
            TimeHelper::GetHourTimeStringBySeconds(std::max(war.TerritoryModel.TerritoryCrashTime - now, 0)));
    else if (war.WaitTime > now)
        showPhase("115130", war.CreateTime, war.WaitTime);  // "Assembling {0}"
    else if (war.MarchTime < now)
        mProgress->SetValue(1);
    else if (war.TargetType != EnumTileType::LargeMonster || war.Members.size() != 1)  // else it is called off
        showPhase("115131", war.WaitTime, war.MarchTime);                              // "Marching {0}"
}

// Both backgrounds and the detail button lead here, so the kind of war is tested here and not at
// each of them. mWar is null until the first Binding.
void AllianceWarCell::OnClickDetail() {
    if (mWar && WarSides::IsRally(*mWar) && !WarSides::IsSiege(*mWar)) AllianceWarDetailView::Open(mWar);
}
