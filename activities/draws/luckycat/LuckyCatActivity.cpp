#include "activities/draws/luckycat/LuckyCatActivity.h"

#include "activities/draws/luckycat/ActivityLuckyCatView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "player/models/PlayerModel.h"

namespace LuckyCat {

ACTIVITY_MAKER(LuckyCatActivity)

void LuckyCatInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("tt", TotalTimes).Take("bt", BonusTimes).Take("lt", LeftTimes).Take("fg", FeedGold).Take("mg", MaxGold);
    data.Take("rmin", ReturnMin).Take("rmax", ReturnMax);
}

// The server may light the dot at any time. Once he has seen the page, it goes off within a second.
void LuckyCatActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const auto keepOff = [this](int64_t) {
        if (mHasSeenPage) BoolNotify().SetValue(false);
    };
    AddSecondTickJob({this, keepOff});
}

// Before the first reply, the text keeps its placeholders.
std::string LuckyCatActivity::GetTipStr() {
    const std::string rules = Lang::GetString(163898);  // "Feed the cat with gold, and it gives some..."
    return InfoModel ? Format(rules, InfoModel->TotalTimes, InfoModel->BonusTimes) : rules;
}

Ref<UIItem> LuckyCatActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    mHasSeenPage = true;
    return container.AddSubitemToNode<ActivityLuckyCatView>(parent);
}

void LuckyCatActivity::ReadModel(const SFSObject& data) {
    if (!InfoModel) InfoModel = Make<LuckyCatInfoModel>();
    InfoModel->ParseFrom(data);
}

void LuckyCatActivity::SendPlutusCatInfoCommand(Callback<> onDone) {
    const auto onInfo = [this, onDone](const SFSObject& reply) {
        ReadModel(reply);
        onDone();
    };
    Request("plutus.cat.info").Loading().Send({this, onInfo});
}

void LuckyCatActivity::SendPlutusCatFeedCommand(Callback<SFSObject> onDone) {
    const auto onFed = [this, onDone](const SFSObject& reply) {
        if (const SFSObject news = reply.GetSFSObject("refresh")) ReadModel(news);
        Me().UpdateGold(reply);
        onDone(reply);
    };
    Request("plutus.cat.feed").Waiting().Send({this, onFed});
}

}  // namespace LuckyCat
