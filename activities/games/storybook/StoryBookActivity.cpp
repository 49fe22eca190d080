/*
 * Keeps the state of the story book event: its chapters, their tasks, the progress rewards and the
 * privilege that is for sale. SendCmdInit() fetches the book into Model, and the claims mark their
 * entries there once the server has agreed. Both end in TellChanged(), which renews the red dot
 * and then tells the listeners. Free functions at the end of the event's part answer the city
 * building, which asks for the time left and for open rewards.
 */
#include "activities/games/storybook/StoryBookActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/RewardLists.h"

namespace StoryBook {

ACTIVITY_MAKER(StoryBookActivity)

namespace {

// Some texts that live servers name differ in China.
std::string RegionalKey(const std::string& key) {
    // Pairs of a plain key and its replacement; a key that isn't listed is returned unchanged,
    // also with the switch on.
    constexpr std::pair<const char*, const char*> chinese[] = {
        {"comicbook4", "comicbook4_cn"}, {"comicbook21", "comicbook211"}, {"comicbook22", "comicbook222"}};
    if (!Tuning().Switch.ClientSwitches.AnniversaryCn) return key;
    for (const auto& [plain, other] : chinese)
        if (key == plain) return other;
    return key;
}

// An entry shows a single reward, so further ones in the list are ignored; an empty list gives
// null.
Ref<ItemPresenterInfo> FirstReward(const SFSObject& data) {
    const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
    return rewards.empty() ? nullptr : rewards.front();
}

}  // namespace

// ---- the book ----

void StoryBookComicInfo::ParseFrom(const SFSObject& data) {
    data.Read("task_id", TaskId).Read("al_get", HasReward).Read("com_status", CurProgress);
    data.Read("goal_status", MaxProgress).Read("desc", DescKey);
    RewardInfo = FirstReward(data);
}

// The goal is always green, while the current number is green only once it reaches the goal: 40 of
// 100 gives a red 40 and a green 100, and 100 of 100 gives both in green.
std::string StoryBookComicInfo::Desc() const {
    constexpr const char *done = "<color=#70FF70>{0}</color>", *open = "<color=#FF6060>{0}</color>";
    return Lang::GetString(RegionalKey(DescKey), Format(CanReward() ? done : open, CurProgress),
                           Format(done, MaxProgress));
}

void StoryBookChapterInfo::ParseFrom(const SFSObject& data) {
    data.Read("pn", Page).Read("title", Title).Read("tasks", ComicInfos).TakeSeconds("start_time", StartTime);
    Title = RegionalKey(Title);
}

// The second at which the chapter starts counts as open.
bool StoryBookChapterInfo::IsUnlock() const { return TimeHelper::GetWorldTimestampInSec() >= StartTime; }
// The lock is checked first, because tasks of a closed chapter may be done already and mustn't be
// offered.
bool StoryBookChapterInfo::HasReward() const {
    return IsUnlock() && std::ranges::any_of(ComicInfos, &StoryBookComicInfo::IsClaimable);
}

void StoryBookProgressCellInfo::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("com_count", NeedCount).Read("need_privilege", NeedPrivilege);
    data.Read("al_get", HasReward).Read("can_reward", CanReward);
    RewardInfo = FirstReward(data);
}

void StoryBookModel::ParseFrom(const SFSObject& data) {
    data.Read("com_task_sum", CurTaskNum).Read("total_page", TotalTaskNum);
    data.Read("have_privilege", HavePrivilege).Read("exchange_id", VipIap);
    data.Read("sum_reward", CellInfos).Read("pages", ChapterInfos);
    // Chapters past the last design are dropped: of nine, the first seven stay.
    if (ChapterInfos.size() > StoryBookChapterInfo::Designs) ChapterInfos.resize(StoryBookChapterInfo::Designs);
}

// Claimed cells count too, so the number doesn't fall when a reward is taken.
int32_t StoryBookModel::CurRewardNum() const {
    return static_cast<int32_t>(
        std::ranges::count_if(CellInfos, [](const auto& cell) { return cell->CanReward || cell->HasReward; }));
}

// ---- what there is to claim ----

int32_t StoryBookActivity::GetComicRewardViewIndex() const {
    const auto& chapters = Model->ChapterInfos;
    const auto found = std::ranges::find_if(chapters, &StoryBookChapterInfo::HasReward);
    // Shifted by one so that 0 can mean none: a find at position 0 gives 1, at position 2 gives 3.
    return found == chapters.end() ? 0 : static_cast<int32_t>(found - chapters.begin()) + 1;
}

bool StoryBookActivity::HasProgressReward() const {
    return std::ranges::any_of(Model->CellInfos, &StoryBookProgressCellInfo::IsClaimable);
}

// The dot is set before the listeners run, so they already see its new value. Whoever changes what
// is claimable in Model has to call this.
void StoryBookActivity::TellChanged() {
    Info.Bulb.SetValue(GetComicRewardViewIndex() > 0 || HasProgressReward());
    BookChanged.OnNext();
}

// ---- the event ----

bool StoryBookActivity::IsInActivity() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    return Info.StartTime <= now && now <= Info.EndTime;
}

// In the event's last second this gives 0, which still means running; an empty result means there
// is no event or it is outside its times.
std::optional<int32_t> LeftTime() {
    const Ptr<StoryBookActivity> book = GetActivity<StoryBookActivity>();
    if (!book || !book->IsInActivity()) return {};
    return static_cast<int32_t>(book->Info.EndTime - TimeHelper::GetWorldTimestampInSec());
}

// Tasks of a chapter that has just opened may be done already: no message tells of that.
bool HasReward() {
    // The time is checked first, so a dot left over from the event can't light the building once
    // it has ended.
    if (!LeftTime()) return false;
    const Ptr<StoryBookActivity> book = GetActivity<StoryBookActivity>();
    return book->Info.Bulb.Value() || book->GetComicRewardViewIndex() > 0;
}

// The server's red dot tells of the open chapters, as the reply to a claim may be lost. Others may open with a reward.
void StoryBookActivity::OnRenewInfoData(const SFSObject&, const SFSObject&) {
    // The chapters still closed stay with their start times, so HasReward() notices by itself when
    // one of them opens with a finished task.
    std::erase_if(Model->ChapterInfos, [](const auto& chapter) { return chapter->IsUnlock(); });
}

void StoryBookActivity::OnAddPushCommandHandler() { AddNewsHandler("push.comic.book.have.reward"); }

void StoryBookActivity::SendCmdInit() {
    const auto onPanel = [this](const SFSObject& reply) {
        // Model is filled in place and never replaced, so references to it stay valid, but entries
        // taken from its lists may be outdated after a new reply.
        Model->ParseFrom(reply);
        TellChanged();
    };
    Request("comicbook.open.panel").Loading().Send({this, onPanel});
}

// The server may send the whole book again before these replies come, so what was claimed is looked up by its id.
void StoryBookActivity::SendComicReward(const Ref<StoryBookComicInfo>& comic) {
    // Only the id is captured. Marking the comic object itself could change an entry that the book
    // no longer holds.
    const auto onClaimed = [this, taskId = comic->TaskId](const SFSObject&) {
        for (const auto& chapter : Model->ChapterInfos)
            for (const auto& each : chapter->ComicInfos)
                if (each->TaskId == taskId) each->HasReward = true;
        TellChanged();
    };
    Request("comicbook.task.reward")
        .PutInt("task_id", comic->TaskId)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}));
}

void StoryBookActivity::SendProgressReward(const Ref<StoryBookProgressCellInfo>& cell) {
    constexpr int32_t one = 1, all = 2;
    // With a cell, the entry with its id is meant; without one, all whose number is reached. That
    // includes cells claimed before, for which setting HasReward again changes nothing.
    const auto isClaimed = [cell](const StoryBookProgressCellInfo& each) {
        return cell ? each.Id == cell->Id : each.CanReward;
    };
    const auto onClaimed = [this, isClaimed](const SFSObject&) {
        for (const auto& each : Model->CellInfos)
            if (isClaimed(*each)) each->HasReward = true;
        TellChanged();
    };
    Request("comicbook.sum.reward")
        .PutInt("type", cell ? one : all)
        .PutInt("id", cell ? cell->Id : 0)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}));
}

void StoryBookActivity::BuyPrivilege() {
    // Without a pack for the id, nothing is opened.
    if (const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem(Model->VipIap))
        IAPShopHandler::PaymentRequest(pack, {this, [this] { BookChanged.OnNext(); }});  // its price
}

// Gives an empty text while the pack isn't known, so callers must cope with a missing price.
std::string StoryBookActivity::PriceOfPrivilege() const {
    const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem(Model->VipIap);
    return pack ? GoldExchangeAdvancedCellHelper::PriceOf(*pack) : "";
}

void StoryBookActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Purchases of other packs come through here too, and while no pack id is known none of them
    // matches.
    if (Model->VipIap.empty() || pack.Id != Model->VipIap) return;
    OpenAlert<UIGetGoldenAlert>()->ShowNoAnimation();
    // HavePrivilege is set nowhere but in the book's reply, so the book has to be fetched again
    // after the purchase.
    SendCmdInit();  // he may have bought it in the shop
}

}  // namespace StoryBook
