/*
 * Keeps the alliance's gifts, the number that can be opened and the gift level in step with the
 * server. A push raises the count without adding to the list, which comes on request. Replies
 * change the list and the count first and notify afterwards, so that a screen redraws from
 * finished state. Opening one gift leaves it in the list as opened, while opening all empties the
 * list. Gifts pushed since the last list are counted apart, because a recount of the list alone
 * would lose them.
 */
#include "alliance/cooperation/AllianceGiftController.h"

#include "alliance/core/AllianceCommon.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/GoodsTables.h"
#include "engine/core/OrderedMap.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "ui/core/UIManager.h"
#include "ui/items/AllianceTaskBoxInfoView.h"

namespace {

std::string GoodsIcon(int32_t id) {
    const auto row = GoodsConfig::GetDataById(id);
    return row ? std::string(row->GetIcon()) : "";
}

constexpr float giftTimeoutSeconds = 60;  // longer than usual, as there may be many gifts

int32_t CountOpenable(const RefList<AllianceGiftData>& gifts) {
    return static_cast<int32_t>(std::ranges::count_if(gifts, &AllianceGiftData::CanOpen));
}

}  // namespace

// Appends to ListReward without clearing it, so a second parse of the same gift keeps the earlier
// rewards too.
void AllianceGiftData::ParseFrom(const SFSObject& data) {
    ItemId = TypeExtension::ToInt(data.EnsureGetUtfString("itemId"));
    data.Read("status", Status).Read("count", Count).Read("vanishTime", VanishTime).Read("uuid", Uuid);
    if (SFSArray rewards = data.GetSFSArray("reward"))
        for (const Ref<ItemPresenterInfo>& reward : RewardItemFactory::Parse2RewardList(rewards))
            ListReward.push_back(reward);
}

bool AllianceGiftData::CanOpen() const { return !IsOpened() && TimeHelper::GetWorldTimestampInMilliSec() < VanishTime; }

// Adds up the rewards by name, so 5 and 10 of the same item give one line with 15. The last line
// ends in a line break too.
std::string AllianceGiftData::GetRewardStr() const {
    OrderedMap<std::string, int64_t> sums;
    for (const Ref<ItemPresenterInfo>& reward : ListReward) sums[reward->Name()] += reward->Count.Value();
    std::string text;
    for (const auto& [name, count] : sums) text += RewardSpec::WithCount(name, count) + "\n";
    return text;
}

void AllianceGiftController::OnLoaded() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("al.item.send", {this, &AllianceGiftController::HandleAllianceGiftPush})
        .AddTo(Disposables());
    const auto purge = [this] {
        ClearData();
        PresentCount.SetValue(0);
    };
    Alliances::WhenWithoutAlliance({this, purge}).AddTo(Disposables());
}

// "item" has the gift's id and how many came: "200001;2".
void AllianceGiftController::HandleAllianceGiftPush(const SFSObject& data) {
    const std::string item = data.EnsureGetUtfString("item");
    const auto idAndCount = Split(item, ';');
    if (idAndCount.size() < 2) return;
    const int32_t count = TypeExtension::ToInt(idAndCount[1]);
    // Both counts rise: PresentCount is the total, and mUnlistedCount remembers the share that
    // OnRemoved can't find in the list.
    mUnlistedCount += count;
    PresentCount.SetValue(PresentCount.Value() + count);
    if (const std::string icon = GoodsIcon(TypeExtension::ToInt(idAndCount[0])); !icon.empty())
        UIManager::CreateToast(Lang::GetString(2000300), icon);  // "A gift from your alliance!"
}

void AllianceGiftController::SendAllianceGiftGetCommand() {
    Command("al.member.item.ls").Loading().TimeoutIn(giftTimeoutSeconds).Send({this, &AllianceGiftController::OnGifts});
}

void AllianceGiftController::OnGifts(const SFSObject& reply) {
    ReadLevel(reply);
    reply.Read("allMemItemArr", ListAllianceGiftData);
    // The new list takes the place of what was pushed before, so those gifts must not be added to
    // it again.
    mUnlistedCount = 0;
    PresentCount.SetValue(CountOpenable(ListAllianceGiftData));
    NotifyChange();
}

// Returns how many points were gained. After a new level they begin at 0 again; if there are several, nobody tells what
// the later ones took.
int32_t AllianceGiftController::ReadLevel(const SFSObject& reply) {
    // Read overwrites the fields, so the old values are saved first. From 80 of 100 points at
    // level 3 to 30 points at level 4 gives 30 - 80 + 100 = 50; within one level, 30 to 45 gives
    // 15.
    const int32_t levelBefore = PresentLevel, expBefore = PresentExp, maxExpBefore = PresentMaxExp;
    reply.Read("present_level", PresentLevel).Read("present_exp", PresentExp).Read("present_maxexp", PresentMaxExp);
    return PresentExp - expBefore + (PresentLevel > levelBefore ? maxExpBefore : 0);
}

void AllianceGiftController::SendAllianceGiftPickCommand(const Ref<AllianceGiftData>& gift) {
    // Ignores a second press while the first request runs. Finally releases the gift when the
    // request ends, so that it can be tried again.
    if (gift->IsClaiming.Value()) return;
    gift->IsClaiming.SetValue(true);
    Command("al.member.item.pick")
        .PutUtfString("uuid", gift->Uuid)
        .Finally([gift] { gift->IsClaiming.SetValue(false); })
        .Send({this, [this](const SFSObject& reply) { OnPicked(reply, /*hasPickedAll=*/false); }});
}

void AllianceGiftController::SendAllianceGiftPickAndDeleteCommand() {
    const auto onReply = [this](const SFSObject& reply) { OnPicked(reply, /*hasPickedAll=*/true); };
    Command("al.member.item.pick.del").TimeoutIn(giftTimeoutSeconds).Waiting().Send({this, onReply});
}

void AllianceGiftController::OnPicked(const SFSObject& reply, bool hasPickedAll) {
    const SFSObject effect = reply.GetSFSObject("itemEffectObj");
    if (!effect) return;  // our server always sends it
    const SFSArray records = effect.GetSFSArray("reward");
    ItemPresenterInfoList rewards;
    if (records)
        rewards = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);

    // The level must be read before NotifyChange, as the redraw shows it. The gained points go out
    // last, so their animation starts over a bar that is already up to date.
    const int32_t gainedExp = ReadLevel(reply);
    if (hasPickedAll)
        TakeAllOpened(rewards);
    else
        TakeOpened(reply, rewards);
    NotifyChange();
    AllianceGiftExpAddObserver.OnNext(gainedExp);
}

void AllianceGiftController::TakeOpened(const SFSObject& reply, const ItemPresenterInfoList& rewards) {
    const std::string uuid = reply.EnsureGetUtfString("uuid");
    const auto found = std::ranges::find(ListAllianceGiftData, uuid, [](const auto& gift) { return gift->Uuid; });
    if (found != ListAllianceGiftData.end()) {
        AllianceGiftData& gift = **found;
        gift.ParseFrom(reply);
        // Must follow the parse, which may write a status from the reply. The rewards likewise
        // replace what the parse has appended.
        gift.Status = 1;
        gift.ListReward = rewards;
        UIManager::CreateToast(Lang::GetString("present_is_open"), GoodsIcon(gift.ItemId));
        Systems().Item()->FlyRewardItemWithAni(rewards);
    }
    // Also runs if the gift is no longer listed, for instance because the screen was left before
    // the reply: it is opened all the same. The count stops at 0.
    PresentCount.SetValue(std::max(PresentCount.Value() - 1, 0));
}

void AllianceGiftController::TakeAllOpened(const ItemPresenterInfoList& rewards) {
    ClearData();
    PresentCount.SetValue(0);
    if (!rewards.empty()) AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::WellDone), rewards);
}

void AllianceGiftController::SendAllianceGiftRemoveCommand(const std::vector<std::string>& uuids) {
    // The notification at the end of the request also covers the case that nothing was removed:
    // the redraw binds the rows anew, which makes the pressed button usable again.
    Command("al.member.item.del")
        .PutSFSArray("uuid", uuids)
        .Finally({this, &AllianceGiftController::NotifyChange})
        .Send({this, &AllianceGiftController::OnRemoved});
}

void AllianceGiftController::OnRemoved(const SFSObject& reply) {
    if (ListAllianceGiftData.empty()) return;  // he has left their screen
    for (const SFSObject& removed : reply.GetData("uuid").Elements().Objects())
        std::erase_if(ListAllianceGiftData,
                      [&](const auto& gift) { return gift->Uuid == removed.EnsureGetUtfString("uuid"); });
    // Opened and expired gifts don't count, so removing them leaves the number alone. With 4 gifts
    // in the list that can be opened and 2 pushed since, it is 6.
    PresentCount.SetValue(CountOpenable(ListAllianceGiftData) + mUnlistedCount);
    NotifyChange();
}
