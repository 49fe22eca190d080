#pragma once
// Rewards of events: by mail, in stages, drawn from a pool.

#include "devserver/DevServer.h"

// ---- mails ----

// The text key of the event's name, which is also the title of its mails.
std::string ActivityName(int32_t activityId);
// From the game itself. `contents` is a text's key, which its values may follow: "event_rank_mail|3".
void MailRewards(DevPlayer& player, const std::string& title, const std::string& contents, const DevValue& records);
// Mails him the rewards that he had earned but not claimed at an event's end; no mail if there are none.
void MailWhatIsLeft(DevPlayer& player, int32_t activityId, const DevRewards& rewards);
// The same at each end of the event, with what `takeLeft` returns; it finds the event as if it still ran. For all
// rewards beside those of tasks (DevTasks.h), unless the event's texts say that they lapse.
void MailWhatIsLeft(DevServer& server, int32_t activityId, std::function<DevRewards(DevPlayer& player)> takeLeft);
// For rewards of which only a push tells him. If he is offline, they come by mail instead, and the result is true.
bool MailIfOffline(DevPlayer& player, int32_t activityId, const DevRewards& rewards, const std::string& contents);

// ---- what there is to win ----

// Pays the stages ("score" and "reward") that a score has reached, and pushes his purse and bag. Returns them, from 1.
DevValue PayLadder(DevPlayer& player, int32_t activityId, const DevValue& stages, int64_t score);
// Collects the rewards that the rows have under that key.
DevRewards RewardsOf(const DevValue& rows, const char* key, const std::function<bool(const DevValue& row)>& isMeant);
// One that chance has chosen: all are as likely, or each by its "weight". Refused if there is none.
const DevValue& OneOf(const DevValue& list);
const DevValue& OneByWeight(const DevValue& list);
DevRewards SummedUp(const DevRewards& rewards);  // those of the same thing as one

// ---- stores and packs ----

// How often he has bought or redeemed it, by such a list: [{"id": "7", "count": 2}].
int32_t TimesUsed(const DevValue& uses, const DevValue& id);
// A pack's "item": "200001;5|200002;1".
std::string AsContents(const DevRewards& items);
// The shop's own pages show the event's packs, too, as long as it lasts.
void ShowPacksInShop(DevPlayer& player, int32_t activityId, const DevValue& element);
