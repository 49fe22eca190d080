/*
 * Keeps the data of the special store and talks to the server about it. The current set and the
 * whole pool come from different requests and fill separate lists in Provider. Requests for the
 * current set and for a draw share SendAndParse, which ends by raising GiftsChanged for the page.
 */
#include "activities/payments/preferentialgift/ActivityPreferentialGiftActivity.h"

#include "activities/payments/preferentialgift/ActivityPreferentialGiftViews.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/core/Sort.h"
#include "player/models/PlayerModel.h"

namespace PreferentialGift {

ACTIVITY_MAKER(ActivityPreferentialGiftActivity, ActivityPreferentialGiftView)

void ActivityPreferentialGiftModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("gift_id", IapId).Take("num", LeftTime);
    IsSpecial = data.EnsureGetInt("special") > 0;
}

void ActivityPreferentialGiftProvider::ParseFrom(const SFSObject& data) {
    data.TakeSeconds("ref_t", RefreshStamp)
        .Take("ref_gold_num", RefreshGoldCost)
        .Take("free_ref_num", FreeTime)
        .Take("gifts", ModelList);
}

// The key is the same as in ParseFrom, but the target is AllModelList, so the current set stays
// untouched. The pool is sorted by Id, while the current set keeps the order of the reply.
void ActivityPreferentialGiftProvider::ParseAllGifts(const SFSObject& data) {
    data.Take("gifts", AllModelList);
    SortByKey(AllModelList, [](const auto& gift) { return gift->Id; });
}

// "The special store has a few packs of many...."
std::string ActivityPreferentialGiftActivity::GetTipStr() { return Lang::GetString("Special_store_1"); }

void ActivityPreferentialGiftActivity::OnAddPushCommandHandler() {
    AddPushHandler("preferential.bulb", {this, [this](const SFSObject& data) { data.Take("bulb", BoolNotify()); }});
}

// onDone runs after the pool is stored, so what it opens can read AllModelList. The inner callback
// holds a copy of it, as the reply comes after this method has returned.
void ActivityPreferentialGiftActivity::SendGetAllGiftCmd(Callback<> onDone) {
    const auto onGifts = [this, onDone](const SFSObject& reply) {
        Provider->ParseAllGifts(reply);
        onDone();
    };
    Request("get.preferential.all.gift").Loading().Send({this, onGifts});
}

// Also switches the red dot off if he has no free draws left.
void ActivityPreferentialGiftActivity::SendAndParse(Command request) {
    const auto onGifts = [this](const SFSObject& reply) {
        Provider->ParseFrom(reply);
        reply.Take("gold", Me().Gold);
        if (Provider->FreeTime < 1) BoolNotify().SetValue(false);
        // Comes last, because the page reads Provider when it hears this.
        GiftsChanged.OnNext();
    };
    request.Send({this, onGifts});
}

// The purchase data isn't read: an open page gets the whole set anew. Without a page nothing is
// sent, as the page requests the set whenever it opens.
void ActivityPreferentialGiftActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    if (Page()) SendGetGiftCmd();
}

}  // namespace PreferentialGift
