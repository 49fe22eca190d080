/*
 * Keeps the blessing event's model in step with the server and offers the blessing in force to the
 * rest of the game. Replies run through ParseThen, which parses them, sets the red dot and only
 * then calls back, so a callback sees the new model. OnCreate registers the activity as a provider
 * of effects, and GetEffectValue answers from that same model.
 */
#include "activities/draws/kingblessing/KingBlessingActivity.h"

#include "activities/draws/kingblessing/ActivityKingBlessingView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

namespace KingBlessing {

ACTIVITY_MAKER(KingBlessingActivity, ActivityKingBlessingView)

namespace {

// It comes as a text, and may have a fraction.
float ValueIn(const SFSObject& blessing) { return blessing.EnsureGetUtfStringAsFloat("ev", 0); }

Blessing BlessingIn(const SFSObject& data) {
    return {static_cast<GameEffect>(data.EnsureGetInt("eid")), ValueIn(data)};
}

}  // namespace

void KingBlessingModel::ParseFrom(const SFSObject& data) {
    data.Read("an", ActivationTotalNum).Read("cn", ActivationCurNum).Read("s", ActivationStatus);
    data.Read("st", ActivationTime).Read("eg", CostGold);
    // The pool is replaced only when the data brings one, so a shorter reply leaves the old list
    // standing.
    if (const SFSArray drawable = data.GetSFSArray("cfga")) {
        Drawable.clear();
        for (const SFSObject& each : drawable.Objects()) Drawable.push_back(BlessingIn(each));
    }
    const SFSObject drawn = data.GetSFSObject("co");
    if (!drawn) return;
    // A reply to the activation may name only the new end.
    drawn.Take("id", EffectConfigID).Take("eid", Drawn.Effect).Take("lv", EffectLv).TakeSeconds("et", EffectEndTime);
    if (drawn.ContainsKey("ev")) Drawn.Value = ValueIn(drawn);
}

// ---- its life ----

void KingBlessingActivity::OnCreate() {
    GameActivity::OnCreate();
    ProvideEffects(SystemEffectType::KingBlessingEffect, Ref(this));
}

void KingBlessingActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    Model.ParseFrom(data);
    // This only puts the dot out. Lighting it is left to ParseThen, which also checks that the
    // event is open.
    if (!Model.IsFree()) BoolNotify().SetValue(false);
}

EffectValue KingBlessingActivity::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    // The end is 0 until the activation, so a blessing that is merely drawn adds nothing yet.
    const bool counts = effect == Model.Drawn.Effect && TimeHelper::GetWorldTimestampInSec() < Model.EffectEndTime;
    return counts ? EffectValue(double{Model.Drawn.Value}) : EffectValue();
}

std::string KingBlessingActivity::GetTipStr() { return Lang::GetString("king_blessing_desc", Model.ActivationTime); }

// ---- requests ----

// A free draw lights the red dot.
Callback<SFSObject> KingBlessingActivity::ParseThen(Callback<> then) {
    const auto parse = [this, then](const SFSObject& reply) {
        Model.ParseFrom(reply);
        BoolNotify().SetValue(Model.IsFree() && State() == EnumActivityState::Open);
        then();
    };
    return {this, parse};
}

void KingBlessingActivity::SendGetKingBlessingInfoCommand(Callback<> onDone) {
    Request("get.king.blessing.info").Loading().Send(ParseThen(onDone));
}

void KingBlessingActivity::SendKingBlessingLotteryCommand(Callback<> onDone) {
    // The price is taken before sending, because ParseThen parses the reply before it calls pay,
    // and CostGold may then be that of the next draw. If this draw costs 50 and the next 100, 50
    // is booked. A negative price counts as 0, so a free draw adds no gold.
    const auto pay = [price = std::max(Model.CostGold, 0), onDone] {
        Me().AddGold(-price);
        onDone();
    };
    Request("king.blessing.lottery").Waiting().Send(ParseThen({this, pay}));
}

void KingBlessingActivity::SendKingBlessingActivateCommand(Callback<> onDone) {
    Request("king.blessing.activate").PutUtfString("id", Model.EffectConfigID).Waiting().Send(ParseThen(onDone));
}

}  // namespace KingBlessing
