/*
 * Keeps the day's hunt count and the state of its reward box, and asks the server where targets
 * are. Login data fills the state, march pushes update the count and BeginDay clears both count
 * and status; views follow through the reactive properties. Both RequestPlaceOf overloads end in
 * SendSearch, while the world boss has a command of its own. In either case onFound gets only a
 * positive location id.
 */
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "net/Command.h"
#include "progression/tutorial/GuideSystem.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapCommands.h"
#include "worldmap/tools/search/BigMapSearchView.h"
#include "worldmap/tools/search/WorldFindMonsterCommand.h"

namespace {

// The callback is captured by value because it has to live until the reply. If nothing is found,
// FoundOrTold shows the toast and returns 0, so onFound isn't called.
void SendSearch(const Ref<WorldFindMonsterCommand>& find, const Callback<int64_t>& onFound) {
    find->ShowWaitingInterface = true;
    find->OnErrorResponse = &ToastError;
    find->Send([onFound](const SFSObject& reply) {
        if (const int64_t locationId = FindResultModel::FoundOrTold(reply)) onFound(locationId);
    });
}

}  // namespace

void WorldMapSearchMonsterController::ParseSomeOtherInfo2(const SFSObject& data) {
    const SFSObject box = data.GetSFSObject("monster_box_info");
    if (!box) return;  // the later pushes of a login have none
    // The reward window compares the count with this threshold. If the count came first, a new
    // count of 7 against an old threshold of 5 would show the box as ready even where the new
    // threshold is 10.
    box.Take("ntt", MaxAttackMonsterNumber).Take("mr", SearchMonsterRewards);
    box.Take("curt", CurrentAttackMonsterNumber).Take("rs", MonsterRewardStatus);  // last: they tell the views
}

// A late push has a lower count than the known one, and is ignored. 0 means a new day.
void WorldMapSearchMonsterController::ProcessWorldMarchPushWin(const SFSObject& push) {
    // The key is tested as well as the value, so that a push without it can't pass for a new day.
    // With 4 known, a push of 3 is dropped, 4 or 6 is stored, and 0 starts over.
    const int32_t count = push.EnsureGetInt("curMonTimes");
    if (push.ContainsKey("curMonTimes") && (count <= 0 || count >= CurrentAttackMonsterNumber.Value()))
        CurrentAttackMonsterNumber.SetValue(count);
}

// Both values have to go back together, or the new day would begin with the box marked as taken.
// The threshold and the reward list stay as they were.
void WorldMapSearchMonsterController::BeginDay() {
    CurrentAttackMonsterNumber.SetValue(0);
    MonsterRewardStatus.SetValue(false);
}

void WorldMapSearchMonsterController::SendMonsterBoxRewardCommand(const std::string& itemId) {
    const auto take = Make<MonsterBoxRewardCommand>();
    take->ItemID = itemId;
    take->ShowWaitingInterface = true;
    // The box counts as taken only once the reply brings the rewards; until then the status is
    // unchanged.
    take->Send({this, [this](const SFSObject& reply) {
                    if (!reply.ContainsKey("ra")) return;  // ours always has it
                    MonsterRewardStatus.SetValue(true);
                    ToastOf(Lang::BoxIsYours);
                    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                                 EnumRewardAlertType::FlyAnimation);
                }});
}

void WorldMapSearchMonsterController::RequestPlaceOf(EnumTileType type, int32_t level, Callback<int64_t> onFound) {
    SendSearch(Make<WorldFindMonsterCommand>(type, level), onFound);
}

void WorldMapSearchMonsterController::RequestPlaceOf(const BigMapSearchItemInfo& target, int32_t level,
                                                     Callback<int64_t> onFound) {
    // A goblin is listed as ChristmasBoss but requested as LargeMonster, with Cb set to tell it
    // from an ordinary large monster.
    const bool isGoblin = target.SearchItemType == EnumTileType::ChristmasBoss;
    const auto find =
        Make<WorldFindMonsterCommand>(isGoblin ? EnumTileType::LargeMonster : target.SearchItemType, level);
    find->Cb = isGoblin;
    find->ResType = target.ResType;
    find->MonsterType = target.MonsterType;
    find->Al = Systems().Guide()->IsInGuideProcess(Section_Index_Enum::Section_Worldmap_Resource_Gather);
    SendSearch(find, onFound);
}

void WorldMapSearchMonsterController::RequestWorldBossPlace(Callback<int64_t> onFound) {
    // This reply carries a bare "pos" instead of a "find_monster" list, so FoundOrTold can't read
    // it and the check for none is repeated here.
    const auto onReply = [onFound](const SFSObject& reply) {
        const int64_t locationId = reply.EnsureGetLong("pos");
        if (locationId <= 0) return ToastOf(161394);  // "There is no such target nearby."
        onFound(locationId);
    };
    Command("get.boss.pos").LeadsOn().Send({this, onReply});
}
