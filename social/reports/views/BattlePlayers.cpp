/*
 * Fills the top of a battle's report, with the leaders, the heads of those who took part and the
 * numbers of troops, and the panel that compares two chosen players. Both use ReportPlayerCard:
 * ShowLeader fills it from a whole side, ShowPlayer from one participant, hiding what belongs to
 * leaders. The reader's side is on the left, so isLeft is passed on as isReaders, while attacker
 * and defender are told apart by comparing addresses with report.Atk and report.Def. SetData must
 * store the report before anything else, because the helpers and the handlers of taps read it.
 */
#include "social/reports/views/BattlePlayers.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemHelper.h"
#include "config/combat/MonsterTables.h"
#include "config/general/PlayerTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "player/models/PlayerModel.h"
#include "social/reports/views/BattleAlerts.h"
#include "ui/ViewParts.h"
#include "ui/controls/ResultPicture.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"

namespace Mail {

namespace {

// Sprites differ in size, so the default head is fitted to this again after each new sprite, in
// ShowHead as well as in ShowSmashHead.
constexpr float headSize = 84;

// A shared report counts whatever its channel is, so tests for this battle should go through here
// and not compare the channel.
bool IsPeak(const MailBattleReportInfoModel& report) {
    return report.ChannelId == EnumMailChannelID::CHANNELID_PEAK_BATTLE || report.IsSharePeakReport;
}
bool IsWorldArena(const MailBattleReportInfoModel& report) {
    return report.ChannelId == EnumMailChannelID::CHANNELID_WORLD_ARENA;
}

constexpr std::string_view guardsUid = "000000";  // of an alliance's fortress; live servers may send it, ours doesn't

// Whether the leader has a player's page. Opponents who are no players have uids, too.
bool HasPage(const MailBattleReportInfoModel& report, bool isReaders) {
    const MailUserModel& user = report.Side(isReaders).User;
    const std::string& uid = user.Uid;
    // The leader's own page comes before the other tests, so it opens in reports of every type.
    if (uid == Me().Uid) return true;
    // Those two battle types say something about the opponent only, so they don't take the page
    // from the reader's side.
    const bool isNpc = !user.NpcId.empty() || user.Name == Raiders ||
                       (!isReaders && (report.BattleType == EnumMailBattleType::NPC_COMING ||
                                       report.BattleType == EnumMailBattleType::TUTORIAL_NPC));
    // In a MAIL_BIG_SMASH report the uid may be the id of a city's skin, as ShowSmashHead uses it,
    // so it can't be taken for a player's.
    return !uid.empty() && uid != guardsUid && !isNpc && !IsTurkeyWave(uid) &&
           report.Type != EnumMailType::MAIL_BIG_SMASH;
}

// ---- names ----

struct Leader {
    // Head is the name of a sprite. It is what ShowHead displays while PicVer is below 1.
    std::string Name, Head;
    int32_t PicVer = 0;
};

// The number is the opponent's uid. Any other number gives an empty text, and LeaderOf then keeps
// the name it already has.
std::string BanditName(int32_t number) {
    switch (number) {
        case 1: return Lang::GetString(119481);  // "Bandit Chief"
        case 2: return Lang::GetString(119480);  // "Bandit Captain"
        case 3: return Lang::GetString(119421);  // "Bandits"
        default: return "";
    }
}

// Visitors and waves have names and pictures of their own.
Leader AsOpponent(Leader leader, const MailBattleReportInfoModel& report, const std::string& uid) {
    // Uid 1003 is wave 3 and takes the picture "turkey_3_icon".
    constexpr int32_t beforeFirstWave = 1000;
    const int32_t number = NumberOrZero(uid);
    // A visitor found in the table replaces the leader as a whole. PicVer is left at 0, so that
    // ShowHead takes the visitor's icon and not a player's picture. Without a row the rules below
    // still apply.
    if (report.BattleType == EnumMailBattleType::NPC_COMING)
        if (const auto row = Npc_ComingConfig::EnsureGetMonsterConfigById(number))
            return {Lang::GetString(row->Name), std::string(row->Icon)};
    if (IsTurkeyWave(uid)) leader.Head = Format("turkey_{0}_icon", number - beforeFirstWave);
    // "Raiders, wave {0}"
    if (leader.Name == Raiders) leader.Name = Lang::GetString("164311_duderuri", report.Turn);
    return leader;
}

// For some opponents the server sends only a number. Empty for all others.
std::string NameByNumber(const MailBattleReportInfoModel& report, const MailBattleSide& side) {
    // LeaderOf asks for both sides, and here the side isn't checked: a uid other than 1, 2 or 3
    // simply yields no name.
    if (report.BattleType == EnumMailBattleType::TUTORIAL_NPC) return BanditName(NumberOrZero(side.User.Uid));
    // Compares addresses, so the side must be the report's own object; a copy of it would never
    // count as the defender.
    if (report.BattleType != EnumMailBattleType::TERRITORY || &side != &report.Def) return "";
    // At the gate the defender gets this name whatever uid was sent, so the test for guardsUid
    // comes after it.
    if (EnumTileType{report.PointType} == EnumTileType::TimeSpaceDoor)
        return Lang::GetString(161933);  // "Guards of the gate"
    return side.User.Uid == guardsUid ? Lang::GetString("corps_command_defence_npc") : "";
}

// AsOpponent has to run before TextOfName, since it compares the name with Raiders, which must
// still be as it was sent. A name from NameByNumber replaces the result of both, but leaves the
// picture alone.
Leader LeaderOf(const MailBattleReportInfoModel& report, bool isReaders) {
    const MailBattleSide& side = report.Side(isReaders);
    const MailUserModel& user = side.User;
    Leader leader{WorldMapSpec::GetFormattedPlayerNameFlat(user.Alliance, user.Name),
                  user.Pic.empty() ? PlayerHeadSpec::CommonHead : user.Pic, user.PicVer};
    if (!isReaders) leader = AsOpponent(leader, report, user.Uid);
    const std::string nameByNumber = NameByNumber(report, side);
    leader.Name = nameByNumber.empty() ? report.TextOfName(leader.Name) : nameByNumber;
    return leader;
}

// The leader's own entry comes first. If it has no profession, the leader is looked up by uid
// among the side's participants, and 0 means that none is known.
int32_t ProfessionOf(const MailBattleSide& side) {
    if (side.User.Profession >= 1) return side.User.Profession;
    const Ref<MailPlayerInfo> player = side.UserList.GetMailPlayerInfo(side.User.Uid);
    return player ? player->Profession : 0;
}

// Zero is written with a plus. A glory below 0 isn't written as a number at all: a text takes its
// place.
std::string SignedCount(int32_t number) { return (number >= 0 ? "+" : "") + CountText(number); }
std::string GloryText(int32_t glory) { return glory < 0 ? Lang::GetString("hero_honnor_limit") : SignedCount(glory); }

// One small head in the lists of participants. It hands the uid and version straight to the
// player's head and has no sprite to fall back on, unlike ReportPlayerCard.
class MailBattleReportPlayerHeadItem : public UIItem {
public:
    void Binding(const Ref<MailPlayerInfo>& player) { mPlayerHead->SetPlayerInfo(player->Uid, player->PicVer); }

private:
    void OnBind(Binder& node) override { node("PlayerHead", mPlayerHead); }
    Ref<UIPlayerHead> mPlayerHead;
};

}  // namespace

// ---- a player ----

void ReportPlayerCard::OnBind(Binder& node) {
    node("Top/mNodeHead", mHead, [this] { OnHeadClicked(); });
    node("Top/mNodeHead/mSprDefaultHead", mDefaultHead)("Top/mNodeHead/PlayerHead", mPlayerHead);
    node("Top/Signs/mSprAgent", mAgentIcon)("Top/Signs/mSprSide", mSideIcon);
    node("mLblName", mName);
    // A mPointId of 0 means that there is no place to go to. The handler reads it when tapped, so
    // ShowLeader has to set it for each report.
    node("mLblPos", mPlace, [this] {
        if (mPointId > 0) GoToPlace(mPointId, mServerId, /*opensTile=*/false);
    });
    node("mNodeHonour", mHonourPart)("mNodeHonour/mSprHonour", mHonourIcon)("mNodeHonour/mLblHonour", mHonour);
    node("mSprResult", mResult);
}

// ShowHead comes before ShowSmashHead, which corrects its outcome for cities and for leaders
// without a picture. In the other order the correction would be overwritten.
void ReportPlayerCard::ShowLeader(const MailBattleReportInfoModel& report, bool isReaders) {
    const MailBattleSide& side = report.Side(isReaders);
    const Leader leader = LeaderOf(report, isReaders);
    ShowHead(leader.Head, side.User.Uid, leader.PicVer);
    if (report.Type == EnumMailType::MAIL_BIG_SMASH) ShowSmashHead(side.User);
    mName->SetText(AsTyped(leader.Name));
    ShowProfession(mAgentIcon, ProfessionOf(side));
    mSideIcon->SetSprite(SpriteCollectionManager::GetSprite(&side == &report.Atk ? "icon_mail_att" : "icon_mail_def"));
    const bool hasPlace = side.User.PointId > 0 && !IsPeak(report) && !IsWorldArena(report);
    // Set to 0 without a place, so that the point of an earlier report can't be opened from this
    // card.
    mPointId = hasPlace ? side.User.PointId : 0;
    mServerId = report.ServerId;
    mPlace->SetText(hasPlace ? PlaceText(mPointId, report.ServerId) : "");
    mPlace->SetActive(hasPlace);
    ShowHonour(report, side);
    ShowArenaResult(report, isReaders);
}

// Without a player the card shows the common head and no name, but can still be tapped to choose
// one. Side, place, honour and result belong to a leader, so they are hidden here.
void ReportPlayerCard::ShowPlayer(const MailBattleReportInfoModel& report, bool isReaders,
                                  const MailPlayerInfo* player) {
    const MailBattleSide& side = report.Side(isReaders);
    ShowHead(PlayerHeadSpec::CommonHead, player ? player->Uid : "", player ? player->PicVer : 0);
    // The server sends the alliance's short name as "allianceName" here.
    mName->SetText(player ? AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(side.UserList.MailAlliance.AllianceName,
                                                                             report.TextOfName(player->Name)))
                          : "");
    ShowProfession(mAgentIcon, player ? player->Profession : 0);
    mSideIcon->SetActive(false);
    mPlace->SetActive(false);
    mHonourPart->SetActive(false);
    mResult->SetActive(false);
}

// The card holds both kinds of head, and exactly one is visible after this: the player's own
// picture from version 1 on, the sprite below that. The sprite is set in either case.
void ReportPlayerCard::ShowHead(const std::string& sprite, const std::string& uid, int32_t picVer) {
    mDefaultHead->SetSprite(HeadNamed(sprite));
    ItemHelper::AutoScaleBySize(mDefaultHead, headSize);
    mDefaultHead->SetActive(picVer < 1);
    mPlayerHead->SetActive(picVer >= 1);
    if (picVer >= 1) mPlayerHead->SetPlayerInfo(uid, picVer);
}

// In that event a side may be a city, whose uid is the id of its skin.
void ReportPlayerCard::ShowSmashHead(const MailUserModel& user) {
    // What makes the uid a skin is a row in IndividuationConfig, not its form. A uid that isn't a
    // number can't be told from others in any way but by finding no row.
    const int32_t skin = NumberOrZero(user.Uid);
    const bool hasSkin = bool(IndividuationConfig::GetDataById(skin));
    mDefaultHead->SetActive(!hasSkin);
    if (hasSkin) return AddSubitemToNode<HQSkinCommonItem>(mHead)->SetData(skin);
    // A leader who has a picture keeps the sprite that ShowHead has just set; the trebuchet is for
    // those who have none.
    if (!user.Pic.empty()) return;
    mDefaultHead->SetSprite(SpriteCollectionManager::GetSprite("new_throne_Trebuchet"));
    ItemHelper::AutoScaleBySize(mDefaultHead, headSize);
}

// Shows the glory that an attacker's heroes have won, or in the peak battle the change of either side's score. Where
// the share of kills counts, the table shows that instead.
void ReportPlayerCard::ShowHonour(const MailBattleReportInfoModel& report, const MailBattleSide& side) {
    // A KillPercent below 0 means that the share of kills doesn't count in this battle; from 0 on
    // it does, and glory gives way to it.
    const bool isPeak = IsPeak(report), hasRate = report.Atk.ArmyTotal.KillPercent >= 0;
    const bool bringsGlory = !IsWorldArena(report) && report.Type != EnumMailType::MAIL_LADDER;
    const bool hasGlory = &side == &report.Atk && !hasRate && !User().IsSinglePVP();
    // The peak battle overrides all the other conditions, so there the defender's card has a
    // score, too. Otherwise the card needs to be the attacker's and every condition for glory must
    // hold.
    mHonourPart->SetActive(isPeak || (hasGlory && bringsGlory));
    mHonour->SetText(isPeak ? SignedCount(side.User.PeakScoreChange) : GloryText(report.Glory));
    // The icon changes for the peak battle alone and isn't set back here, so a card that has shown
    // a score would keep that icon for glory.
    if (isPeak) mHonourIcon->SetSprite(SpriteCollectionManager::GetSprite("peakbattle_score"));
}

void ReportPlayerCard::ShowArenaResult(const MailBattleReportInfoModel& report, bool isReaders) {
    // A draw has no winner, so neither card gets a picture.
    const bool isShown = IsWorldArena(report) && report.ReportState != EnumMailBattleResult::DRAW;
    mResult->SetActive(isShown);
    if (!isShown) return;
    // The result is the reader's, and the comparison turns it round for the opponent: after a lost
    // battle IsWon() is false, which equals isReaders on the right card, so that one shows a
    // victory.
    mResult->SetHotImageId(ResultPicture(/*won=*/report.IsWon() == isReaders));
}

// ---- both leaders ----

void MailBattleReportPlayerInfoItem::OnBind(Binder& node) {
    node("Top/mSprAttack", mBattleIcon)("Top/mLblBattleTip", mBattleKind);
    node("Top/mLblBattlePos", mBattlePlace, [this] {
        if (mReport->WarPoint > 0) GoToPlace(mReport->WarPoint, mReport->ServerId, /*opensTile=*/false);
    });
    node("Leaders/mLeft", mLeft)("Leaders/mRight", mRight)("mNodePlayers", mPlayers);
    node("mNodePlayers/Left/mNodeHeadsLeft", mLeftHeads)("mNodePlayers/Right/mNodeHeadsRight", mRightHeads);
    // No list is longer than this limit, so a tap on the button shows everybody and hides the
    // button as well.
    constexpr size_t all = SIZE_MAX;
    node("mNodePlayers/Left/mBtnMoreLeft", mLeftMoreButton, [this] { ShowPlayerList(/*isLeft=*/true, all); });
    node("mNodePlayers/Right/mBtnMoreRight", mRightMoreButton, [this] { ShowPlayerList(/*isLeft=*/false, all); });
    node("mNodeTroops", mTroops);
}

void MailBattleReportPlayerInfoItem::SetData(const Ref<MailBattleReportInfoModel>& report) {
    // ShowLeader and ShowPlayerList take no report of their own, so this must come before them.
    mReport = report;
    mBattleIcon->SetSprite(
        SpriteCollectionManager::GetSprite(report->IsAtk ? "img_mail_report_attack" : "img_mail_report_beattacked"));
    mBattleKind->SetText(Lang::GetString(report->IsAtk ? Lang::Attack : 102140));  // "Defence"
    const bool hasPlace = !IsPeak(*report) && !IsWorldArena(*report);
    mBattlePlace->SetText(hasPlace ? PlaceText(report->WarPoint, report->ServerId) : "");
    ShowLeader(/*isLeft=*/true);
    ShowLeader(/*isLeft=*/false);
    // The part is for both sides together: one side with several participants is enough to show
    // it, and a side with a single one then has its head there, too.
    mPlayers->SetActive(report->Atk.UserList.Users.size() > 1 || report->Def.UserList.Users.size() > 1);
    // With 8 participants the side starts with 5 heads and the button for more; with 5 or fewer
    // there is no button.
    constexpr size_t fewHeads = 5;
    ShowPlayerList(/*isLeft=*/true, fewHeads);
    ShowPlayerList(/*isLeft=*/false, fewHeads);
    ShowComparison(*this, mTroops, CompareTroops(*report));
}

void MailBattleReportPlayerInfoItem::ShowLeader(bool isLeft) {
    const Ref<ReportPlayerCard>& card = isLeft ? mLeft : mRight;
    card->ShowLeader(*mReport, isLeft);
    // The handler holds its own reference to the report, so it opens the page that belongs to the
    // card it was made for. HasPage is asked on the tap, and for opponents without a page nothing
    // happens.
    const auto openPage = [report = mReport, isLeft] {
        if (HasPage(*report, isLeft)) Systems().Player()->ShowPlayerInfoView("", report->Side(isLeft).User.Uid);
    };
    card->OnHeadClicked = {this, openPage};
}

void MailBattleReportPlayerInfoItem::ShowPlayerList(bool isLeft, size_t limit) {
    RefList<MailPlayerInfo> players = mReport->Side(isLeft).UserList.Users;
    (isLeft ? mLeftMoreButton : mRightMoreButton)->SetActive(players.size() > limit);
    // The list is cut for the heads alone. The report's own must stay whole, as the button for
    // more and the choice of a player read it again.
    if (players.size() > limit) players.resize(limit);
    ShowItems<MailBattleReportPlayerHeadItem>(isLeft ? mLeftHeads : mRightHeads, players);
}

// ---- two players of choice ----

void MailBattleReportPlayerComparisonItem::OnBind(Binder& node) {
    node("Players/mLeft", mLeft)("Players/mRight", mRight)("mNodeTroops", mTroops);
    node("Buttons/mBtnDetailLeft", mLeftDetailButton, [this] { ShowDetails(/*isLeft=*/true); });
    node("Buttons/mBtnDetailRight", mRightDetailButton, [this] { ShowDetails(/*isLeft=*/false); });
}

// Either player may be null. Both are kept for the handlers: the cards' heads open the choice of
// another player, and the buttons open the details, so a button is hidden while its side has
// nobody.
void MailBattleReportPlayerComparisonItem::SetData(const Ref<MailBattleReportInfoModel>& report,
                                                   const Ref<MailPlayerInfo>& left, const Ref<MailPlayerInfo>& right) {
    mReport = report;
    mLeftPlayer = left;
    mRightPlayer = right;
    mLeft->ShowPlayer(*report, /*isReaders=*/true, left.Raw());
    mRight->ShowPlayer(*report, /*isReaders=*/false, right.Raw());
    mLeft->OnHeadClicked = {this, [this] { ChoosePlayer(/*isLeft=*/true); }};
    mRight->OnHeadClicked = {this, [this] { ChoosePlayer(/*isLeft=*/false); }};
    mLeftDetailButton->SetActive(bool(left));
    mRightDetailButton->SetActive(bool(right));
    ShowComparison(*this, mTroops, CompareTroops(left.Raw(), right.Raw()));
}

// Offers the participants of that side, with the current one marked by uid, or an empty uid if
// there is none. It only opens the choice and changes nothing in this item.
void MailBattleReportPlayerComparisonItem::ChoosePlayer(bool isLeft) {
    const MailDetailModel& side = mReport->Side(isLeft).UserList;
    const Ref<MailPlayerInfo>& current = isLeft ? mLeftPlayer : mRightPlayer;
    MailBattleReportPlayerChooseView::Open(side.Users, current ? current->Uid : "", side.Side);
}

void MailBattleReportPlayerComparisonItem::ShowDetails(bool isLeft) {
    const Ref<MailPlayerInfo>& player = isLeft ? mLeftPlayer : mRightPlayer;
    // The details take the player by reference, so a null must be stopped here, whether or not the
    // button is hidden.
    if (player) MailBattleReportDetailView::Open(mReport, *player);
}

}  // namespace Mail
