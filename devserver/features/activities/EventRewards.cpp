/*
 * Turns what a player has earned in an event into reward lists and hands them over, either at once
 * or by system mail. Whatever is mailed passes through MailRewards, with the event's name as title
 * where an activity id is given. At an event's end the registered handler asks a callback for the
 * unclaimed rewards and mails them, while a ladder of stages is paid directly unless the player is
 * offline. The remaining functions choose, add up or format entries of lists.
 */
#include "devserver/features/activities/EventRewards.h"

#include "config/general/EventTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"

std::string ActivityName(int32_t activityId) {
    const auto row = Activity_PanelConfig::GetDataById(activityId);
    return row ? std::string(row->Name) : "";
}

void MailRewards(DevPlayer& player, const std::string& title, const std::string& contents, const DevValue& records) {
    DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", title}, {"contents", contents}, {"ra", records}});
}

void MailWhatIsLeft(DevPlayer& player, int32_t activityId, const DevRewards& rewards) {
    if (!rewards.empty()) MailRewards(player, ActivityName(activityId), "event_left_mail", AsRecords(rewards));
}

void MailWhatIsLeft(DevServer& server, int32_t activityId, std::function<DevRewards(DevPlayer& player)> takeLeft) {
    // Captures by value, because the handler runs long after this call has returned and its
    // parameters are gone.
    server.On("activity.over", [=](DevPlayer& player, const DevValue& event) {
        // What everybody may claim from the beginning isn't for those who haven't been shown the event.
        if (event["id"].Int() != activityId || !IsActivityForHim(player, activityId)) return;
        AsIfRunning(player, activityId, [&] { MailWhatIsLeft(player, activityId, takeLeft(player)); });
    });
}

DevRewards RewardsOf(const DevValue& rows, const char* key, const std::function<bool(const DevValue& row)>& isMeant) {
    DevRewards rewards;
    for (const DevValue& row : rows)
        if (isMeant(row)) Append(rewards, FromRecords(row[key]));
    return rewards;
}

int32_t TimesUsed(const DevValue& uses, const DevValue& id) {
    const DevValue* use = uses.Find("id", id);
    return use ? (*use)["count"].Int() : 0;
}

const DevValue& OneOf(const DevValue& list) { return list.At(Random::Range(0, list.Size())); }

const DevValue& OneByWeight(const DevValue& list) {
    // The weights keep the list's order, so the index that is drawn also fits the list.
    std::vector<int64_t> weights;
    for (const DevValue& each : list) weights.push_back(each["weight"].Long());
    return list.At(Random::Weighted(weights));
}

DevRewards SummedUp(const DevRewards& rewards) {
    DevRewards sums;
    for (const DevReward& reward : rewards) {
        // The first reward of a type and id keeps its place and takes up later counts: 5 of A, 1
        // of B, 2 of A become 7 of A, 1 of B.
        const auto sum = std::ranges::find_if(
            sums, [&](const DevReward& each) { return each.Type == reward.Type && each.Id == reward.Id; });
        if (sum == sums.end())
            sums.push_back(reward);
        else
            sum->Count += reward.Count;
    }
    return sums;
}

bool MailIfOffline(DevPlayer& player, int32_t activityId, const DevRewards& rewards, const std::string& contents) {
    if (player.IsNeighbour() || player.IsOnline()) return false;  // neighbours read no mails
    if (!rewards.empty()) MailRewards(player, ActivityName(activityId), contents, AsRecords(rewards));
    return true;
}

std::string AsContents(const DevRewards& items) {
    std::string contents;
    // The separator goes before each entry but the first, so no "|" is left at the end, and an
    // empty list gives an empty text.
    for (const DevReward& each : items)
        contents += Format("{0}{1};{2}", contents.empty() ? "" : "|", each.Id, each.Count);
    return contents;
}

void ShowPacksInShop(DevPlayer& player, int32_t activityId, const DevValue& element) {
    for (DevValue& pack : player["exchange"])
        if (pack["event"].Int() == activityId)
            pack.Merge({{"start", element["startTime"]}, {"end", element["endTime"]}});
}

DevValue PayLadder(DevPlayer& player, int32_t activityId, const DevValue& stages, int64_t score) {
    DevValue reached = DevValue::List();
    DevRewards rewards;
    for (const DevValue& stage : stages) {
        // Stops at the first stage out of reach, so the stages must be sorted by rising score.
        // With 10, 20, 30 and a score of 25 the result is [1, 2].
        if (score < stage["score"].Long()) break;
        reached.Add(reached.Size() + 1);
        Append(rewards, FromRecords(stage["reward"]));
    }
    // This entry is no reward: it only says what the others are worth.
    std::erase_if(rewards, [](const DevReward& each) { return each.Type == EnumRewardType::R_WORTH_GOLD; });
    // The stages count as reached even if their rewards went by mail, so the caller gets the same
    // list either way.
    if (MailIfOffline(player, activityId, rewards, "event_stages_mail")) return reached;
    player.Give(rewards);
    for (const DevReward& each : rewards)
        if (each.Type == EnumRewardType::R_GOODS) player.PushItem(each.Id);
    player.PushPurse();
    return reached;
}
