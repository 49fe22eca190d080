/*
 * Runs a rewarded video from the offer to the payment and keeps the server's numbers about it.
 * PlayAd asks for consent if it must, then Watch tells the server that a video begins, and the
 * reply starts it. When the video reports a reward, OnWatched sends the claim that Watch stored,
 * and UpdateData spreads the reply over offers, items, queues and heroes. The free functions look
 * the event up at each call, so without it they do nothing or return defaults. Consent lives in
 * two stored values per player: his choice, and whether he has answered the question.
 */
#include "activities/tasks/rewardad/RewardAdvertisement.h"

#include "activities/framework/ActivitySystem.h"
#include "app/plugins/PluginManager.h"
#include "city/items/ItemSystem.h"
#include "city/queues/QueueSystem.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroLotteryModels.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"

namespace RewardAds {

ACTIVITY_MAKER(RewardAdvertisement)

namespace {

// Stored on the device, so the numbers must stay as they are. 0 has to mean "not chosen", because
// that is how GetCustomAdSetting recognizes a missing choice.
enum AdConsent : int32_t { NotChosen = 0, Allowed = 1, Refused = 2 };

// The player's id is part of the key, so two accounts on one device keep separate answers.
std::string OwnKey(const char* prefix) { return prefix + Me().Uid; }
std::string ChoiceKey() { return OwnKey("RewardAdvertisementSelection_"); }
std::string AnsweredKey() { return OwnKey("PlayAdFlag_"); }

bool MustBeAsked() {
    const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>();
    return event && event->IsEuropeanUnion;
}

// The video starts after either answer, but not if he closes the question.
class RewardAdConfirmDialog : public UIAlertBody {
public:
    Callback<> PlayAd;

private:
    void OnBind(Binder& node) override {
        node("Btns/YesBtn", [this] { SaveAnswer(true); })("Btns/NoBtn", [this] { SaveAnswer(false); });
    }

    void SaveAnswer(bool allows) {
        // Keeps the dialog alive to the end of this method: CloseAlert may drop the last other
        // reference, and PlayAd is a member that is read after it.
        const Ref<RewardAdConfirmDialog> self = this;
        UpdateCustomAdSetting(allows);
        UserDefaultSecured::SetIntForKey(AnsweredKey(), 1);
        UserDefaultSecured::Flush();
        CloseAlert();
        PlayAd();
    }
};

}  // namespace

// ---- what the server tells ----

void RewardAdvertisement::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    UpdateData(data);
    // Must follow UpdateData: without a stored choice the setting depends on IsEuropeanUnion,
    // which has just been read.
    AdmobHelper::Instance().ShowCustomAd = GetCustomAdSetting() == Allowed;
}

// Takes event data and claim replies alike. Each block is optional, so a reply that has only
// rewards leaves the offers and bounds as they were.
void RewardAdvertisement::UpdateData(const SFSObject& data) {
    // The position in this table is the number of the EnumAdType and also the index into Offers. A
    // new type needs a row here and a larger array, in the same order.
    constexpr struct {
        const char *count, *time;
    } keys[] = {{"r_c", "r_cd"}, {"q_c", "q_cd"}, {"h_c", "h_cd"}, {"d_c", "d_cd"}};  // by type
    data.Take("is_eo", IsEuropeanUnion);
    if (const SFSObject left = data.GetSFSObject("u"))
        for (size_t type = 0; type < Offers.size(); ++type)
            left.Read(keys[type].count, Offers[type].Count).Read(keys[type].time, Offers[type].CdTime);
    if (const SFSObject bounds = data.GetSFSObject("c")) bounds.Read("min", MinSpeedUpTime).Read("max", MaxSpeedUpTime);
    if (const SFSArray rewards = data.GetSFSArray("rwd"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
    if (const SFSObject speedUp = data.GetSFSObject("q")) Queues().OnAdSpeedUp(speedUp);
    if (const SFSObject draw = data.GetSFSObject("h"); draw && draw.ContainsKey("part")) TakeHeroDraw(draw);
}

// A draw for a video counts as an ordinary one.
void RewardAdvertisement::TakeHeroDraw(const SFSObject& draw) {
    HeroSystem& heroes = *Systems().Hero();
    HeroLotteryModel& lottery = heroes.LotteryHandler.LotteryModel;
    const int32_t times = lottery.NormalLotteryTimes.Value() + 1, target = lottery.NormalTargetTimes.Value();
    // Starts the count again at the target: with a target of 10, 9 draws become 10 and are stored
    // as 0, while 4 become 5.
    lottery.NormalLotteryTimes.SetValue(times >= target ? times - target : times);
    draw.Take("lottery_count", lottery.NormalLotteryTimes);  // replaces that sum, but may be missing
    ItemPresenterInfoList gains;
    for (const auto& piece : heroes.HeroPieceManager.AddHeroPieceAry_Return(draw.GetSFSArray("part")))
        gains.push_back(piece);
    if (const SFSArray cards = draw.GetSFSArray("hero"); cards && cards.Size() > 0)
        for (const auto& hero : heroes.HeroListManager.AddHeroArray(cards)) gains.push_back(hero);
    if (!gains.empty()) UIManager::CreateGetRewardListAlert(gains);
}

Command RewardAdvertisement::AdRequest(const std::string& command, EnumAdType adType, const std::string& uid) {
    Command request = Request(command).PutInt("i", static_cast<int32_t>(adType));
    if (!uid.empty()) request.PutUtfString("uuid", uid);
    return request;
}

void RewardAdvertisement::Watch(EnumAdType adType, const std::string& uid, Callback<> onPaid) {
    const auto play = [=, this] {
        AdmobHelper& videos = AdmobHelper::Instance();
        // Kept as a member because the video's event knows neither type nor queue. Both are
        // copied, so the claim works after the window that offered the video has gone.
        mClaim = [=] { GetAdRwd(adType, uid, onPaid); };
        // Adding it again replaces the listener of a video that he didn't watch to its end.
        videos.OnUserEarnedReward.AddListener({this, &RewardAdvertisement::OnWatched});
        // Comes last: the listener and the claim must be in place before a video can report its
        // reward.
        videos.UserOptToWatchAd();
    };
    ActivateRewardAd(adType, uid, {this, play});
}

void RewardAdvertisement::OnWatched() {
    // The listener goes before the claim is sent, so a second report for the same video claims
    // nothing.
    AdmobHelper::Instance().OnUserEarnedReward.RemoveListener({this, &RewardAdvertisement::OnWatched});
    // Empties mClaim before the call, so the claim can't run twice and a video started from within
    // it could store its own.
    std::exchange(mClaim, nullptr)();
}

// ---- for others ----

void PlayAd(EnumAdType adType, const std::string& uid, Callback<> onPaid) {
    const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>();
    if (!event) return;
    // Wrapped up once so that both paths below start the video in the same way, either from the
    // dialog or at once.
    const Callback<> watch(event, [=, event = event.Raw()] { event->Watch(adType, uid, onPaid); });
    if (NeedShowRewardAdConfirmDialog()) return ShowRewardAdConfirmDialog(watch);
    watch();
}

Offer GetOffer(EnumAdType adType) {
    const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>();
    // A type outside 0 to 3 makes at() throw instead of reading past the array.
    return event ? event->Offers.at(static_cast<size_t>(adType)) : Offer();
}

int32_t MinSpeedUpTime() {
    const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>();
    return event ? event->MinSpeedUpTime : 0;
}

int32_t MaxSpeedUpTime() {
    const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>();
    return event ? event->MaxSpeedUpTime : 0;
}

// Looks at the answered flag and not at the choice: UpdateCustomAdSetting alone stores a choice,
// but doesn't count as an answer to the question.
bool NeedShowRewardAdConfirmDialog() { return MustBeAsked() && UserDefaultSecured::GetIntForKey(AnsweredKey()) == 0; }

void ShowRewardAdConfirmDialog(Callback<> play) {
    const Ref<RewardAdConfirmDialog> dialog = OpenAlert<RewardAdConfirmDialog>();
    dialog->PlayAd = std::move(play);
    // Closing it by a tap beside it saves nothing, so he is asked again before the next video.
    dialog->Alert()->SetClickBGClose(true);
}

void ActivateRewardAd(EnumAdType adType, const std::string& uid, Callback<> onReply) {
    if (const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>())
        event->AdRequest("incentive.advertising.watch.ad", adType, uid).LeadsOn().Send([onReply](const SFSObject&) {
            onReply();
        });
}

void GetAdRwd(EnumAdType adType, const std::string& uid, Callback<> onReply) {
    const Ref<RewardAdvertisement> event = GetActivity<RewardAdvertisement>();
    if (!event) return;
    const auto onPaid = [event = event.Raw(), onReply](const SFSObject& reply) {
        // Updated first, so that the caller finds the new offers when its callback runs.
        event->UpdateData(reply);
        onReply();
    };
    event->AdRequest("incentive.advertising.after.watched.ad", adType, uid).Waiting().Send({event.Raw(), onPaid});
}

int32_t GetCustomAdSetting() {
    const int32_t chosen = UserDefaultSecured::GetIntForKey(ChoiceKey());
    if (chosen != NotChosen) return chosen;
    // This default isn't stored. It changes with the union flag until he makes a choice.
    return MustBeAsked() ? Refused : Allowed;
}

void UpdateCustomAdSetting(bool showCustomAd) {
    UserDefaultSecured::SetIntForKey(ChoiceKey(), showCustomAd ? Allowed : Refused);
    UserDefaultSecured::Flush();
    AdmobHelper::Instance().ShowCustomAd = showCustomAd;
}

}  // namespace RewardAds
