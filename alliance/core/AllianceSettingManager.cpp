/*
 * Lists the settings that the player's rights allow and sends his changes to the server. Name, tag
 * and language go through ChangeForGold, which calls back on success; recruitment and its
 * requirements go through SendAndTellOutcome, which also reports failure. Only the change of the
 * tag and that of the rank titles write to the local record, and both wait for the server's reply.
 * The ranks for important notices are kept apart from the record, in a set that the server's
 * messages fill.
 */
#include "alliance/core/AllianceSettingManager.h"

#include "alliance/core/AllianceCommon.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// A refusal and a missing reply both end in callback(false), so a page can put its switch back in
// either case. The callback is captured by value because the reply comes after this function has
// returned.
void SendAndTellOutcome(Command& command, const Callback<bool>& callback) {
    const auto fail = [callback] { callback(false); };
    command.Waiting().OnError(&ToastError).OnRefused(fail).OnNoReply(fail).Send([callback] { callback(true); });
}

}  // namespace

void AllianceSettingManager::OnLoaded() {
    // The set belongs to one alliance, so it mustn't outlast his membership.
    Alliances::WhenWithoutAlliance({this, &AllianceSettingManager::PurgeData}).AddTo(Disposables());
}

std::vector<AllianceSettingInfo> AllianceSettingManager::GetSettingList() const {
    using enum EnumAllianceSetting;
    using Right = EnumAllianceAuthority;
    // Each row holds the setting, the right that it needs, its icon and the key of its title. The
    // order of the rows is the order of the resulting list.
    static constexpr AllianceSettingInfo settings[] = {
        // The server checks the right to the announcement for the declaration, not ChangeSlogan.
        {Intro, Right::ChangeAnnouncement, "changeAnnounce", 115905},      // "Change declaration"
        {Recruit, Right::ChangeOpenRecruitment, "changeRecurit", 115047},  // "Recruitment"
        {AllianceName, Right::ChangeName, "changeAllianceName2", 115907},  // "Change name"
        {ShortName, Right::ChangeShortName, "modifyAbbr", 115908},         // "Change tag"
        {Language, Right::ChangeLanguage, "allianceLanguage", 115921},     // "Change language"
        {RankName, Right::ChangeRankName, "allianceFlag", 115119},         // "Rank titles"
        // Not ChangeRankPermission, which only the leader has: others can look at the rights there.
        {Notice, Right::SendImportantMsg, "allianceNotice", 165085},  // "Set rights"
    };
    std::vector<AllianceSettingInfo> list;
    // The rights are checked at the time of the call, so the list must be fetched again after his
    // rank or the rights change.
    for (const AllianceSettingInfo& setting : settings)
        if (mParentSystem.Authority.HaveAuthority(setting.Authority)) list.push_back(setting);
    return list;
}

// What members read is changed by AllianceManager::UpdateAllianceAnnounce.
void AllianceSettingManager::ChangeAllianceAnnouncement(const std::string& intro, Callback<> callback) {
    // The callback runs first, whether the text is accepted at once or not. A reply without
    // "intro" means that the text is still being examined: the player gets a toast, and his gold
    // isn't updated from that reply.
    Command("al.attr").PutUtfString("intro", intro).Waiting().Send([callback](const SFSObject& reply) {
        callback();
        if (!reply.ContainsKey("intro"))
            return UIManager::CreateCommonIconToast(Lang::GetString("alliance_declaration_examine"));
        Me().UpdateGold(reply);
    });
}

void AllianceSettingManager::ChangeForGold(const char* key, const std::string& value, const std::string& toast,
                                           Callback<> callback) {
    Command("al.attr").PutUtfString(key, value).Waiting().Send([toast, callback](const SFSObject& reply) {
        // The gold comes first, so that the callback already finds the new balance.
        Me().UpdateGold(reply);
        if (!toast.empty()) UIManager::CreateToast(toast);
        callback();
    });
}

void AllianceSettingManager::ChangeAllianceName(const std::string& name, Callback<> callback) {
    ChangeForGold("name", name, Lang::GetString(115084), callback);  // "The alliance has its new name."
}

void AllianceSettingManager::ChangeAllianceAbbrName(const std::string& abbr, Callback<> callback) {
    const auto onChanged = [callback] {
        // Marks the free change as used without waiting for the next record. It is set before the
        // callback, so that a page which redraws there no longer offers a free change.
        Alliances::Mine().AbbrRename = 1;
        callback();
    };
    ChangeForGold("abbr", abbr, Lang::GetString(115064), {this, onChanged});  // "The alliance has its new tag."
}

void AllianceSettingManager::ChangeAllianceLanguage(const std::string& language, Callback<> callback) {
    ChangeForGold("language", language, "", callback);
}

void AllianceSettingManager::ChangeAllianceRankName(Callback<> callback, const std::array<std::string, 5>& names) {
    static constexpr const char* keys[] = {"rankOne", "rankTwo", "rankThree", "rankFour", "rankFive"};
    Command command("al.rankname.set");
    // All five titles are sent each time, so the caller must also pass those that he hasn't
    // changed. names[0] goes out as "rankOne" and is rank 1.
    for (size_t i = 0; i < names.size(); ++i) command.PutUtfString(keys[i], names[i]);
    command.Waiting().Send({this, [names, callback] {
                                // The names are captured by value, as the caller's array may be
                                // gone when the reply arrives.
                                Alliances::Mine().RankNames = names;
                                callback();
                            }});
}

void AllianceSettingManager::RequestChangeRecruit(bool openRecruitment, Callback<bool> callback) {
    SendAndTellOutcome(Command("al.attr").PutInt("recruit", openRecruitment), callback);
}

void AllianceSettingManager::RequestChangeCorpsRequirements(int32_t castleLevel, int32_t power,
                                                            Callback<bool> callback) {
    // The server takes these numbers as texts.
    SendAndTellOutcome(Command("al.attr")
                           .PutUtfString("castleRestriction", std::to_string(castleLevel))
                           .PutUtfString("powerRestriction", std::to_string(power)),
                       callback);
}

// The set is emptied when he leaves the alliance.
void AllianceSettingManager::OnReceiveNoticeAuthorityChanged(const SFSArray& ranks) {
    // Numbers below 0 or above AllianceLeaderRank are dropped before the cast, so the set holds no
    // value outside the ranks.
    for (const SFSValue& each : ranks)
        if (const int32_t rank = each.ToInt(); rank >= 0 && rank <= AllianceLeaderRank)
            NoticeModifierGroup.insert(static_cast<EnumAllianceAuthorityLevel>(rank));
}

void AllianceSettingManager::ChangeNoticeAuthority(const std::set<EnumAllianceAuthorityLevel>& group) {
    // Sends the whole group, not the difference from the previous one; an empty group sends an
    // empty array. NoticeModifierGroup isn't changed here, but by OnReceiveNoticeAuthorityChanged.
    SFSArray ranks;
    for (EnumAllianceAuthorityLevel rank : group) ranks.AddInt(static_cast<int32_t>(rank));
    Command("alliance.leave.msg.setting").PutSFSArray("sa", ranks).Waiting().Send();
}
