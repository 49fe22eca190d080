/*
 * Turns the decoration table into one record per row, merges into these what the server says a
 * player owns and wears, and sends his wishes back. ParseInitData has to run first, as lookups and
 * pushes find only the records that it made. Login lists and pushes go through TakeOwned, a
 * granted request to wear through OnWorn; both meet in MarkAsOnlyWorn, which takes the others of
 * the category off. UpdateSkinDecoEffect then sums what owned city skins grant, for GetEffectValue
 * to hand out. Requests change records only once the reply is in, and the scene is redrawn after
 * that.
 */
#include "player/decorations/PersonalDecoProvider.h"

#include <ranges>

#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardController.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/HomeGroundSpec.h"
#include "scene/home/HomeLayer.h"
#include "scene/home/TrainEntity.h"
#include "ui/alerts/ToastOf.h"

namespace {

using DecoCategory = EnumPersonalCategory;

// A badge, a frame, a plate and a bubble that only one store's players see. Today's table has none of these, nor of
// those in notInChina: don't give their ids to new rows.
struct StoreDecorations {
    std::array<int32_t, 4> ids;
    // Where a store has just one channel, otherChannel repeats it, so IsListed can compare both
    // without a test.
    const char *channel, *otherChannel = channel;  // those that are only numbers have no build at present
};
constexpr StoreDecorations ofStores[] = {
    {{5010, 2014, 4016, 1014}, PublishChannelConstant::PUBLISH_KEL_UC},
    {{5011, 2015, 4017, 1015}, "1", "46"},
    {{5012, 2016, 4018, 1016}, PublishChannelConstant::PUBLISH_KEL_360},
    {{5013, 2017, 4019, 1017}, PublishChannelConstant::PUBLISH_KEL_HUAWEI},
    {{5014, 2018, 4020, 1018}, "16"},
    {{5015, 2019, 4021, 1019}, PublishChannelConstant::PUBLISH_KEL_OPPO},
    {{5016, 2020, 4022, 1020}, PublishChannelConstant::PUBLISH_KEL_TENCENT},
    {{5017, 2021, 4023, 1021}, PublishChannelConstant::PUBLISH_KEL_VIVO},
    {{5018, 2022, 4024, 1022}, PublishChannelConstant::PUBLISH_KEL_XiaoMi},
};
constexpr int32_t notInChina[] = {5032, 2030, 4032, 1033, 2038, 4040, 1041};

// The first match decides: a colour variant is never listed, a store's row depends on the channel
// alone, and only the rest is checked against the server. So 5011 shows on channels "1" and "46",
// and 5032 wherever the target isn't one of the two CN servers.
bool IsListed(const IndividuationConfigLine& row) {
    if (row.Color_Skin > 0) return false;
    for (const StoreDecorations& store : ofStores)
        if (std::ranges::count(store.ids, row.Id))
            return PublishHelper::ChannelId() == store.channel || PublishHelper::ChannelId() == store.otherChannel;
    if (!std::ranges::count(notInChina, row.Id)) return true;
    const EnumTargetServer server = NetConfig::Instance().TargetServer();
    return server != EnumTargetServer::Android_CN && server != EnumTargetServer::IOS_CN;
}

// Null while another scene is shown: the functions below then draw nothing, though the records
// have changed all the same.
Ptr<HomeLayer> ShownHome() {
    Ptr<SceneSystem> scenes = Systems().Scene();
    return scenes && scenes->SceneContext().CurrentSceneType() == SceneType::Home
               ? scenes->SceneContext().Layer<HomeLayer>()
               : nullptr;
}

void ShowGround(int32_t id) {
    if (Ptr<HomeLayer> home = ShownHome()) home->SwitchHomeSkin(id);
}

void RedrawTrain() {
    if (Ptr<HomeLayer> home = ShownHome(); home && home->Train) home->Train->CreateRender(home->EntityParent);
}

void RedrawHeadquarters() {
    if (!ShownHome()) return;
    if (auto main = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN))
        main->SwitchDisplayState(EnumBuildingDisplayState::Normal);
}

void OnRecycled(const SFSObject& reply) {
    if (SFSObject gained = reply.GetSFSObject("new_item")) {
        SFSObject record;
        record.PutInt("type", static_cast<int32_t>(EnumRewardType::R_GOODS));
        record.PutSFSObject("value", gained);
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(record, EnumRewardAlertType::FlyAnimation);
    }
    // Here the reply gives the counts; composing and levelling up take off what was used
    // themselves.
    for (const SFSObject& item : reply.GetSFSArray("items").Objects())
        Bag().UpdateItemCount(item.EnsureGetUtfStringAsInt("id", 0), item.EnsureGetInt("count"));
}

// A level-up names each stack by its "uuid", if the server has told it; recycling names items by their "id".
SFSArray ChosenItems(const DecoMaterials& items, bool byUuid) {
    SFSArray list;
    // An entry whose SelectCount is 0 would be sent as well; ChosenOf is what drops those.
    for (const auto& item : items) {
        SFSObject entry;
        if (!byUuid)
            entry.PutUtfString("id", std::to_string(item->ItemInfo->Id));
        else if (!item->ItemInfo->UUID.empty())
            entry.PutUtfString("uuid", item->ItemInfo->UUID);
        entry.PutInt("count", item->SelectCount);
        list.AddSFSObject(entry);
    }
    return list;
}

}  // namespace

int32_t PersonalDecoProvider::DefaultId(Category category) {
    // In the order of EnumPersonalCategory.
    constexpr int32_t ids[] = {DEFAULT_ChatBubble_ID,  DEFAULT_ChatHead_ID, DEFAULT_HQ_Skin_ID,
                               DEFAULT_Name_Plate_ID,  DEFAULT_HQ_BADGE_ID, DEFAULT_March_ID,
                               DEFAULT_Player_Head_ID, DEFAULT_Train_ID,    DEFAULT_Home_ID};
    // A negative value turns into a huge index, so whatever lies outside the table gives 0.
    const auto index = static_cast<size_t>(category);
    return index < std::size(ids) ? ids[index] : 0;
}

// Once registered, GetEffectValue is asked for the player's effects. The provider for visits
// overrides this with an empty body, which keeps another player's skins out of them.
void PersonalDecoProvider::OnLoaded() {
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::Individual_PersonalDecoEffect, this)
            .AddTo(Disposables());
}

// A ground change may still be waiting for the next frame and must not run after the unloading.
void PersonalDecoProvider::OnUnloaded() { mGroundChange.Dispose(); }

// The records stay, neither owned nor worn, so GetDefaultInfo falls back to the plain looks until
// another list is parsed.
void VisitPersonalDecoProvider::Clear() {
    for (const Ref<PersonalDecoInfo>& info : std::views::join(std::views::values(mDecorations))) info->RunOut();
}

// ---- from the server ----

void PersonalDecoProvider::ParseInitData(const SFSObject& data) {
    mDecorations.clear();
    // The default badge gets no record, so while it is worn no badge is active.
    for (const IndividuationConfigLine& row : IndividuationConfig::DataList())
        if (row.Id != DEFAULT_HQ_BADGE_ID) mDecorations[row.Type].push_back(Make<PersonalDecoInfo>(&row));
    // The index from GetDefaultInfo and its choice of the first badge rest on this order.
    for (auto& [category, infos] : mDecorations) SortByKey(infos, [](const auto& info) { return info->Config->Order; });
    ParseOwned(data);
}

void PersonalDecoProvider::ParseOwned(const SFSObject& data) {
    // A missing list means no news and leaves everything as it is, whereas an empty one makes all
    // that he owns run out.
    if (!data.ContainsKey("all_borders")) return;
    Infos owned;
    for (const SFSObject& border : data.GetSFSArray("all_borders").Objects())
        if (const Ptr<PersonalDecoInfo> info = TakeOwned(border)) owned.push_back(info);
    // The others have run out while the line was lost.
    for (const Ref<PersonalDecoInfo>& info : std::views::join(std::views::values(mDecorations)))
        if (info->Have.Value() && std::ranges::count(owned, info) == 0) info->RunOut();
    UpdateSkinDecoEffect();
}

// An entry of the login list and a push have the same form. One that matches no record is dropped,
// and null tells the caller so.
Ptr<PersonalDecoInfo> PersonalDecoProvider::TakeOwned(const SFSObject& border) {
    Ptr<PersonalDecoInfo> info =
        TryGetInfo(static_cast<Category>(border.EnsureGetInt("type")), border.EnsureGetUtfStringAsInt("id", 0));
    if (!info) return nullptr;
    info->ParseFrom(border);
    info->Have.SetValue(true);
    // A live server may list a skin and its colour both as worn: the colour takes nothing off.
    if (info->Active.Value() && info->Config->Color_Skin <= 0) MarkAsOnlyWorn(*info);
    return info;
}

void PersonalDecoProvider::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.border.update", {this, &PersonalDecoProvider::OnReceiveDecorationUpdate})
        .AddTo(Disposables());
}

// TakeOwned has already marked the record, so the redraws find the new look. One that is owned but
// not worn changes nothing on screen.
void PersonalDecoProvider::OnReceiveDecorationUpdate(const SFSObject& data) {
    Ptr<PersonalDecoInfo> info = TakeOwned(data);
    UpdateSkinDecoEffect();
    if (!info || !info->Active.Value()) return;
    if (info->Type == Category::HQSkin) RedrawHeadquarters();
    if (info->Type == Category::Train) RedrawTrain();
    if (info->Type == Category::Home)  // a frame later: of several pushes at once only the last one counts
        mGroundChange = Timer::NextFrame({this, [this, id = info->Id] { ShowPushedGround(id); }});
}

// If the assets are ready, the change is made at once; otherwise it is left to the callback that
// EnsureAssetsReady was given.
void PersonalDecoProvider::ShowPushedGround(int32_t id) {
    const Callback<> change(this, [id] { ShowGround(id); });
    if (HomeGroundSpec::EnsureAssetsReady(id, /*showView=*/true, change)) change();
}

// The status of a city skin isn't cleared here: the server replaces it.
void PersonalDecoProvider::MarkAsOnlyWorn(PersonalDecoInfo& info) {
    // A visited player's records pass through here too, and taking them off must not clear a
    // status of the player himself.
    const bool isOwn = this == &mParentSystem.OwnPersonalDecoProvider;
    for (const Ref<PersonalDecoInfo>& other : mDecorations[info.Config->Type]) {
        if (other.Raw() == &info || !other->Active.Value()) continue;
        other->Active.SetValue(false);
        if (isOwn && other->Config->Statusid >= 1 && other->Type != Category::HQSkin)
            GameEffects().ClearStatusInEffectStateMap(other->Config->Statusid);
    }
    info.Active.SetValue(true);
    if (info.Type == Category::ChatHead) CurrentHeadFrameId.SetValue(info.Id);
    if (info.Type == Category::ChatBubble) CurrentChatBubbleId.SetValue(info.Id);
}

// ---- what there is ----

Ptr<PersonalDecoInfo> PersonalDecoProvider::TryGetInfo(Category category, int32_t id) const {
    if (const auto infos = mDecorations.find(category); infos != mDecorations.end())
        for (const Ref<PersonalDecoInfo>& info : infos->second)
            if (info->Id == id) return info;
    return nullptr;
}

// The list is a copy, so filtering it leaves mDecorations whole, but the records in it are the
// shared ones.
PersonalDecoProvider::Infos PersonalDecoProvider::GetPersonalDecoList(Category category, bool onlyOwned) const {
    const auto found = mDecorations.find(category);
    Infos infos = found == mDecorations.end() ? Infos() : found->second;
    if (onlyOwned) std::erase_if(infos, [](const auto& info) { return !info->Have.Value(); });
    return infos;
}

PersonalDecoProvider::Infos PersonalDecoProvider::GetPersonalDecoListForDisplay(Category category) const {
    Infos infos = GetPersonalDecoList(category, /*onlyOwned=*/false);
    std::erase_if(infos, [](const auto& info) { return !IsListed(*info->Config); });
    return infos;
}

// Unlike GetDefaultInfo this also sees records that IsListed hides, and it has no fallback: null
// means that nothing is worn.
Ptr<PersonalDecoInfo> PersonalDecoProvider::GetActivedPersonalDeco(Category category) const {
    for (const Ref<PersonalDecoInfo>& info : GetPersonalDecoList(category, /*onlyOwned=*/false))
        if (info->Active.Value()) return info;
    return nullptr;
}

Ptr<PersonalDecoInfo> PersonalDecoProvider::GetDefaultInfo(Category category, int32_t* index) const {
    const Infos listed = GetPersonalDecoListForDisplay(category);
    // Badges have no plain record, so for them any one passes and the first in the list is taken.
    const auto isPlain = [category](const auto& info) {
        return category == Category::HQBadge || info->Config->Id == DefaultId(category);
    };
    auto found = std::ranges::find_if(listed, [](const auto& info) { return info->Active.Value(); });
    if (found == listed.end()) found = std::ranges::find_if(listed, isPlain);
    if (index) *index = found == listed.end() ? -1 : static_cast<int32_t>(found - listed.begin());
    return found == listed.end() ? nullptr : Ptr<PersonalDecoInfo>(*found);
}

// The one before is sought in the same category; an Unlock below 1 means that there is none. In a
// chain A, B, C of which he owns only A, B is unlocked and C isn't.
bool PersonalDecoProvider::IsUnlock(const PersonalDecoInfo& info) const {
    Ptr<PersonalDecoInfo> before = TryGetInfo(info.Type, info.Config->Unlock);
    return info.Config->Unlock < 1 || (before && before->Have.Value());
}

// Looks one step further back: in that chain C passes here, as B is unlocked through A. If he owns
// none, A and B pass but C doesn't.
bool PersonalDecoProvider::IsPreUnlock(const PersonalDecoInfo& info) const {
    Ptr<PersonalDecoInfo> before = TryGetInfo(info.Type, info.Config->Unlock);
    return info.Config->Unlock < 1 || (before && IsUnlock(*before));
}

bool PersonalDecoProvider::IsNeedItemEnough(const PersonalDecoInfo& info) const {
    return std::ranges::all_of(info.NeededItems(),
                               [](const auto& need) { return Bag().IsEnoughItemCount(need.first, need.second); });
}

// Owned colour variants count as well, since they lie in the same list; skins with an end don't.
int32_t PersonalDecoProvider::GetSkinCount(bool includeDefault) const {
    const auto skins = mDecorations.find(Category::HQSkin);
    if (skins == mDecorations.end()) return 0;
    return static_cast<int32_t>(std::ranges::count_if(skins->second, [&](const auto& skin) {
        return skin->Have.Value() && skin->IsForever() && (includeDefault || skin->Config->Id != DEFAULT_HQ_Skin_ID);
    }));
}

// A skin that has run out only loses its effects here. The server then pushes the one that he wears instead.
void PersonalDecoProvider::UpdateSkinDecoEffect() {
    // Rebuilt from nothing, so this may be called after any change without counting a skin twice.
    EffectValues.clear();
    mNextRunOut = 0;
    for (const Ref<PersonalDecoInfo>& skin : GetPersonalDecoList(Category::HQSkin, /*onlyOwned=*/true)) {
        // 0: it counts for as long as he owns it, as no end was told.
        const int64_t end = skin->IsForever() ? 0 : skin->DueTimeSeconds;
        if (end > 0 && end <= TimeHelper::GetWorldTimestampInSec()) continue;
        // Keeps the earliest end still ahead: with ends at 500 and 900 and the time at 400 it is
        // 500, and a call at 500 moves it to 900.
        if (end > 0 && (mNextRunOut == 0 || end < mNextRunOut)) mNextRunOut = end;
        // Values for the same effect add up, worn or not: 5 from one skin and 3 from another give
        // 8.
        for (auto [effect, value] : ParsePairs(skin->Config->Owned_Effect))
            EffectValues[effect] += static_cast<float>(value);
    }
}

EffectValue PersonalDecoProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    // No timer watches for skins that run out: the first question at or after the earliest end
    // renews the sums.
    if (mNextRunOut > 0 && TimeHelper::GetWorldTimestampInSec() >= mNextRunOut) UpdateSkinDecoEffect();
    const auto found = EffectValues.find(static_cast<int32_t>(effect));
    return found == EffectValues.end() ? EffectValue() : EffectValue(static_cast<double>(found->second));
}

// ---- requests ----

void PersonalDecoProvider::Request(Command& command, Callback<SFSObject> apply, OnDone callback) {
    // Shared, because both handlers hold copies of it and run after this method has returned.
    const auto isDone = std::make_shared<bool>(false);
    const auto onReply = [=](const SFSObject& reply) {
        // The records are changed before callback hears of it from onState. This counts on the
        // reply being handled before the Response state is announced; the other way round, a
        // granted request would be reported as not done.
        apply(reply);
        *isDone = true;
    };
    const auto onState = [=](EnumCommandState state) {  // a time-out is no refusal: the answer may still come
        if (state == EnumCommandState::Response) callback(*isDone);
    };
    command.Waiting().OnState({this, onState}).Send({this, onReply});
}

void PersonalDecoProvider::AddCurDecoToReadyRemoveId() {
    // Has to run before the reply marks another skin as worn, or that one's status would be
    // announced. With nothing worn it does nothing.
    if (const Ptr<PersonalDecoInfo> worn = GetActivedPersonalDeco(Category::HQSkin))
        GameEffects().AddReadyRemoveStateIds({worn->Config->Statusid});
}

// Announces that the server will replace the worn skin's status, and takes that back if the request fails.
PersonalDecoProvider::OnDone PersonalDecoProvider::WhileSkinStatusIsReplaced(OnDone callback) {
    AddCurDecoToReadyRemoveId();
    return {this, [callback](bool isDone) {
                if (!isDone) GameEffects().AddReadyRemoveStateIds({});
                callback(isDone);
            }};
}

void PersonalDecoProvider::ActivePersonalDecoration(const Ref<PersonalDecoInfo>& info, OnDone callback) {
    // For one that is already worn nothing is sent, and callback isn't called either.
    if (info->Active.Value()) return;
    const auto apply = [this, info](const SFSObject&) { OnWorn(*info); };
    // The worn skin's status is announced while this argument is built, and so before the command
    // goes out.
    Request(Command("border.active").PutInt("id", info->Id), {this, apply},
            info->Type == Category::HQSkin ? WhileSkinStatusIsReplaced(callback) : callback);
}

void PersonalDecoProvider::OnWorn(PersonalDecoInfo& info) {
    // Clears the old status before the new one is added; in the other order, two decorations that
    // share a status would end up without it.
    MarkAsOnlyWorn(info);
    // The status of a new city skin or badge comes from the server.
    if (info.Config->Statusid >= 1 && info.Type != Category::HQSkin && info.Type != Category::HQBadge)
        GameEffects().AddStatusInEffectStateMap(info.Config->Statusid);
    // His own choice is shown at once, without the frame's delay and the asset check that a push
    // goes through.
    if (info.Type == Category::Home) ShowGround(info.Id);
    if (info.Type == Category::Train) RedrawTrain();
    if (info.Type == Category::HQSkin) RedrawHeadquarters();
    UpdateSkinDecoEffect();
}

void PersonalDecoProvider::SendIndividuationColorBorderCommand(const Ref<PersonalDecoInfo>& info, int32_t selectColorId,
                                                               OnDone callback) {
    // The reply is merged into the shared record first, so that the redraw finds the new colour.
    const auto apply = [info](const SFSObject& reply) {
        reply.Take("border", *info);
        RedrawHeadquarters();
        ToastOf("crazy_robot_change_success");
    };
    Request(Command("color.border")
                .PutUtfString("border_id", std::to_string(info->Id))
                .PutUtfString("color_id", std::to_string(selectColorId)),
            {this, apply}, callback);
}

// The badge itself comes by a push.
void PersonalDecoProvider::ComposeHQBadgeAndActive(const Ref<PersonalDecoInfo>& info, OnDone callback) {
    // The request names only the badge, so what it cost is read from the row, and is taken off
    // only when the server has agreed.
    const auto apply = [info](const SFSObject&) {
        for (auto [item, count] : info->NeededItems()) Bag().ConsumeManyItem(item, count);
    };
    // The server reads a number here, and a text in the other requests.
    Request(Command("compose.new.border").PutInt("border_id", info->Id), {this, apply}, callback);
}

// The default badge has no record that could be marked as worn, so the old one is taken off by
// hand, status included, instead of by MarkAsOnlyWorn.
void PersonalDecoProvider::UnloadHQBadgeToDefault(const Ref<PersonalDecoInfo>& info, OnDone callback) {
    const auto apply = [info](const SFSObject&) {
        GameEffects().ClearStatusInEffectStateMap(info->Config->Statusid);
        info->Active.SetValue(false);
    };
    Request(Command("border.active").PutInt("id", DEFAULT_HQ_BADGE_ID), {this, apply}, callback);
}

void PersonalDecoProvider::UpgradeDecoration(const Ref<PersonalDecoInfo>& info, const DecoMaterials& items,
                                             OnDone callback) {
    // Ids and counts are copied now, since the materials are shared and their SelectCount may
    // change before the reply comes.
    PersonalDecoInfo::Pairs used;
    for (const auto& item : items) used.emplace_back(item->ItemInfo->Id, item->SelectCount);
    const auto apply = [info, used](const SFSObject& reply) {
        reply.Take("border", *info);
        for (auto [item, count] : used) Bag().ConsumeManyItem(item, count);
    };
    Request(Command("level.up.border")
                .PutUtfString("border_id", std::to_string(info->Id))
                .PutSFSArray("items", ChosenItems(items, /*byUuid=*/true)),
            {this, apply}, info->Active.Value() ? WhileSkinStatusIsReplaced(callback) : callback);
}

void PersonalDecoProvider::RequestGetRecyclableItemConfig(Callback<OrderedMap<int32_t, int32_t>> callback) {
    const auto onReply = [callback](const SFSObject& reply) {
        // Without the list callback isn't called at all; with an empty one it gets an empty map.
        if (!reply.ContainsKey("skin_recycle")) return;
        OrderedMap<int32_t, int32_t> worths;
        for (const SFSObject& item : reply.GetSFSArray("skin_recycle").Objects())
            if (const int32_t id = item.EnsureGetUtfStringAsInt("id", 0); GoodsConfig::GetDataById(id))
                worths.Set(id, item.EnsureGetInt("num"));
        callback(worths);
    };
    Command("skin.recycle.config").Loading().Send({this, onReply});
}

void PersonalDecoProvider::RequestRecycleDecoration(const DecoMaterials& items, OnDone callback) {
    // OnRecycled needs nothing of the provider, as recycling changes the bag and not the records.
    Request(Command("recycle.border").PutSFSArray("items", ChosenItems(items, /*byUuid=*/false)), &OnRecycled,
            callback);
}
