/*
 * Fetches the handbook's entries and reward stages and derives from them the number of active
 * entries and the state of the dot. GetViewData fills both lists from the server; the two claims
 * instead set a flag in the local model once their reply is there. All three end in Refresh, which
 * raises Changed last, so that listeners find the lists, the count and the dot in agreement.
 */
#include "activities/games/toyhandbook/ToyHandBook.h"

#include "activities/games/toyhandbook/ToyHandBookView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace ToyHandBook {

ACTIVITY_MAKER(ToyHandBook, ToyHandBookView)

void ToyHandBookCollectModel::ParseFrom(const SFSObject& data) {
    data.Read("i", Id).Read("a", Actived).Read("h", Had).Take("ri", RealId).Take("t", Type);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rd"));
}

void ToyHandBookRwdModel::ParseFrom(const SFSObject& data) {
    data.Read("i", Id).Read("n", Target).Read("rs", Received);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rd"));
}

void ToyHandBook::Refresh() {
    const auto isActive = [](const Ref<ToyHandBookCollectModel>& entry) { return entry->Actived; };
    const auto canActive = [](const Ref<ToyHandBookCollectModel>& entry) { return entry->CanActive(); };
    const auto canReceive = [this](const Ref<ToyHandBookRwdModel>& stage) {
        return CollectionCount >= stage->Target && !stage->Received;
    };
    // The count is set first because canReceive compares it with the targets. With 3 active
    // entries and unreceived stages at 3 and 5, the stage at 3 lights the dot and the one at 5
    // does not.
    CollectionCount = static_cast<int32_t>(std::ranges::count_if(CollectModels, isActive));
    Info.Bulb.SetValue(std::ranges::any_of(CollectModels, canActive) || std::ranges::any_of(RwdModels, canReceive));
    Changed.OnNext();
}

void ToyHandBook::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("hb", CollectModels).Take("ti", RwdModels);
        Refresh();
    };
    Request("toy.handbook.panel").Loading().Send({this, onPanel});
}

void ToyHandBook::SendActiveCmd(const std::string& entryId) {
    const auto onActive = [this, entryId](const SFSObject&) {
        for (const Ref<ToyHandBookCollectModel>& entry : CollectModels)
            if (entry->Id == entryId) entry->Actived = true;
        Refresh();
    };
    Request("toy.handbook.active")
        .PutUtfString("i", entryId)
        .Waiting()
        .Send(Rewarding("rd", {this, onActive}, EnumRewardAlertType::ShowRewardList));
}

void ToyHandBook::GetRwdCmd(const std::string& stageId) {
    const auto onReceived = [this, stageId](const SFSObject&) {
        // The stage is looked up by its id when the reply arrives, as a panel reply may have
        // replaced the list since the request.
        const auto stage = std::ranges::find(RwdModels, stageId, &ToyHandBookRwdModel::Id);
        if (stage != RwdModels.end()) (*stage)->Received = true;
        Refresh();
    };
    Request("toy.handbook.task.reward")
        .PutUtfString("i", stageId)
        .Waiting()
        .Send(Rewarding("rd", {this, onReceived}, EnumRewardAlertType::ShowRewardList));
}

std::string ToyHandBook::GetTipStr() { return Lang::GetString("toy_handbook_1"); }  // "The handbook lists heroes..."

}  // namespace ToyHandBook
