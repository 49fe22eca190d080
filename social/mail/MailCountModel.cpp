/*
 * Keeps the total and unread counts of mails in two arrays whose indices are the rows of one table
 * of server keys. Server data fills them by key, while callers read and write them by channel,
 * which IndexOf turns into a row. Whole updates and single changes of unread counts both end by
 * summing the unread array into UnReadCountAll. While its switch is off, the pay history channel
 * reads as 0 and is left out of the sum, though its row is still parsed.
 */
#include "social/mail/MailCountModel.h"

#include <algorithm>

#include "activities/battles/peakbattle/PeakBattleActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace Mail {

namespace {

using enum EnumMailChannelID;

struct Counter {
    const char *total, *unread;  // their keys. Without the second, these mails never count as unread
    EnumMailChannelID channel;
    // False keeps the row's unread count out of UnReadCountAll, though it is still parsed and
    // stored.
    bool isInSum = true;
};

// The last four count mails that no channel shows. Those of the air ship are in the sum all the same. Live servers may
// also send the other three, but nothing depends on them.
constexpr Counter counters[] = {
    {"allianceT", "allianceR", CHANNELID_ALLIANCE},
    {"fightT", "fightR", CHANNELID_FIGHT},
    {"studioT", "studioR", CHANNELID_STUDIO},
    {"sysT", "sysR", CHANNELID_SYSTEM},
    {"modT", nullptr, CHANNELID_MOD},
    {"resT", "resR", CHANNELID_RESOURCE},
    {"fieldMonsterT", "fieldMonsterR", CHANNELID_MONSTER},
    {"heroComingT", "heroComingR", CHANNELID_MONSTERCOME},
    {"worldbossT", "worldbossR", CHANNELID_WORLD_BOSS},
    {"largeMonsterT", "largeMonsterR", CHANNELID_LARGEMONSTER},
    {"allianceBossT", "allianceBossR", CHANNELID_ALLIANCE_BOSS},
    {"thiefBossT", "thiefBossR", CHANNELID_CHRISTMAS_THIEF},
    {"payHistoryT", "payHistoryR", CHANNELID_PAY_HISTORY},
    {"bigSmashT", "bigSmashR", CHANNELID_BIG_SMASH},
    {"weatherT", "weatherR", CHANNELID_WEATHER},
    {"NYWBoxT", "NYWBoxR", CHANNELID_NEW_YEAR_WISH},
    {"NYWMonsterT", "NYWMonsterR", CHANNELID_NEW_YEAR_WISH_MONSTER},
    {"SFATentT", "SFATentR", CHANNELID_NEW_YEAR_ACTIVE},
    {"nationWarT", "nationWarR", CHANNELID_NATION_WAR},
    {"nationWarBoxT", "nationWarBoxR", CHANNELID_NATION_WAR_BOX},
    {"airShipT", "airShipR", CHANNELID_NONE},
    {"boosRewardT", "boosRewardR", CHANNELID_NONE, false},
    {"saveT", "saveR", CHANNELID_NONE, false},
    {"total", "upR", CHANNELID_NONE, false},
};

// The place of a channel's counter; -1: it has none.
int32_t IndexOf(EnumMailChannelID channel) {
    // Four rows share CHANNELID_NONE, so a search for it would stop at the first of them, row 20
    // of the air ship.
    if (channel == CHANNELID_NONE) return -1;
    const auto found = std::ranges::find(counters, channel, &Counter::channel);
    return found == std::end(counters) ? -1 : static_cast<int32_t>(found - counters);
}

// A channel that the switch hides counts as empty.
bool IsShown(EnumMailChannelID channel) { return channel != CHANNELID_PAY_HISTORY || MailCountModel::IsPayHistoryOn(); }

}  // namespace

bool MailCountModel::IsPayHistoryOn() {
    const Ptr<PlayerSystem> player = Systems().Player();
    return player && player->DataConfig.Switch.ItemSwitch.JpCostMoneyHistorySwitch;
}

void MailCountModel::ParseFrom(const SFSObject& data) {
    // The header's enum names rows by number. A row inserted before airShipT would move that one
    // to 21 and stop the build here, before AirShipT() could read another row's count.
    static_assert(std::size(counters) == CounterCount);
    static_assert(counters[AirShip].total == std::string_view("airShipT"));
    for (size_t i = 0; i < CounterCount; ++i) {
        data.Take(counters[i].total, mTotal[i]);
        if (counters[i].unread) data.Take(counters[i].unread, mUnread[i]);
    }
    SetUnReadCountAll();
}

int32_t MailCountModel::GetTotalCount(EnumMailChannelID channelId) const {
    // Peak battle has no row in the table: its total comes from the activity's own reports, and is
    // 0 without the activity. SetTotalCount finds index -1 for it and changes nothing.
    if (channelId == CHANNELID_PEAK_BATTLE) {
        const Ptr<PeakBattle::PeakBattleActivity> event = GetActivity<PeakBattle::PeakBattleActivity>();
        return event ? event->Reports->MailCount : 0;
    }
    const int32_t index = IndexOf(channelId);
    return index >= 0 && IsShown(channelId) ? mTotal[index] : 0;
}

int32_t MailCountModel::GetUnReadCount(EnumMailChannelID channelId) const {
    const int32_t index = IndexOf(channelId);
    return index >= 0 && IsShown(channelId) ? mUnread[index] : 0;
}

void MailCountModel::SetTotalCount(EnumMailChannelID channelId, int32_t count) {
    if (const int32_t index = IndexOf(channelId); index >= 0) mTotal[index] = std::max(count, 0);
}

void MailCountModel::SetUnReadCount(EnumMailChannelID channelId, int32_t count) {
    const int32_t index = IndexOf(channelId);
    // Moderators' mails never count as unread.
    if (index >= 0 && channelId != CHANNELID_MOD) mUnread[index] = std::max(count, 0);
    SetUnReadCountAll();
}

// Rebuilds the sum from the rows instead of adjusting it. With 3 unread under fightR, 2 under
// airShipR and 5 under saveR it is 5: IsShown lets CHANNELID_NONE pass, so the air ship counts,
// and isInSum drops saveR.
void MailCountModel::SetUnReadCountAll() {
    int32_t sum = 0;
    for (size_t i = 0; i < CounterCount; ++i)
        if (counters[i].isInSum && IsShown(counters[i].channel)) sum += mUnread[i];
    UnReadCountAll.SetValue(sum);
}

}  // namespace Mail
