/*
 * Runs the player's side of the tent event: its state, the requests that change it, the call for
 * help and the page. GetViewData replaces the whole state from one reply and then fires Refreshed,
 * upon which the page redraws itself. A fight ends in the same way, by asking for the state again.
 * Help goes from SendHelpMsg, which posts the tent's owner and location to the alliance chat, to
 * HelpSomeOne, which takes the same two values and opens the march to that tent.
 */
#include "activities/hunts/springfestival/NewYearActive.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/properties/values/DataReaderProperty.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/marches/WorldMapMarchChecker.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/seasonal/NewYearActivePosTile.h"
#include "worldmap/seasonal/PlaceNewYearControllers.h"

namespace SpringFestival {

// ---- his own tent ----

void NewYearActive::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        CurAttackNum = reply.EnsureGetInt("a_t");
        MaxAttackNum = reply.EnsureGetInt("a_t_m");
        CurHelpNum = reply.EnsureGetInt("h_t");
        MaxHelpNum = reply.EnsureGetInt("h_t_m");
        FailureTimes = reply.EnsureGetInt("f_t");
        Rwd = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra"));
        CanCallHelp = reply.EnsureGetBool("c_h");
        Position = reply.EnsureGetLong("p");
        PositionStatus = reply.EnsureGetBool("i_o") ? TentStatus::Open : TentStatus::Placed;
        // Comes after the line above because it overrules it: without a location there is no tent,
        // whatever "i_o" says.
        if (Position == -1) PositionStatus = TentStatus::None;
        // Fired last, since the page reads the fields at once and would otherwise mix old and new
        // values.
        Refreshed.OnNext();
    };
    Request("spring.festival.active.panel").Loading().Send({this, onPanel});
}

void NewYearActive::GotoAttack() {
    // The reply isn't read; the new number of fights comes with the panel's data.
    const auto onAttacked = [this](const SFSObject&) {
        ToastOf(166233);  // "Your troops fight. You will hear of it by mail."
        GetViewData();
    };
    Request("spring.festival.active.fight").Waiting().Send({this, onAttacked});
}

// ---- help ----

void NewYearActive::SendHelpMsg(int64_t worldPos) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(worldPos);
    UIManager::BackToUIMain();
    SFSObject post;
    // For the uid 42 and the location 12345 this is "42|12345". The location stays in its raw form
    // here, while the text shows it as coordinates for people to read.
    post.PutUtfString("help_posId", Format("{0}|{1}", Me().Uid, worldPos));
    // "My tent at {0} needs help!"
    const std::string text = Lang::GetString(166241, Format("[{0},{1}]", place.x, place.y));
    Systems().Chat()->CallAlliance(text, Chat::POST_TYPE_NEW_YEAR_ACTIVE, post, text);
}

void NewYearActive::HelpSomeOne(const std::string& uid, int64_t worldPos) {
    Request("spring.festival.active.help.check")
        .PutUtfString("uid", uid)
        .PutLong("p", worldPos)
        .LeadsOn()
        .Send([](const SFSObject& reply) {
            const SFSObject tile = reply.GetSFSObject("p_i");
            if (!tile) return;  // if the tent is gone, our server refuses; live ones may answer without it
            // The tile is built from the reply and not looked up on the map, so the march doesn't
            // depend on that part of the map being loaded.
            const auto tent = Make<NewYearActivePosTileModel>(*Systems().WorldMap());
            tent->Parse(*Make<SFSDataReaderProperty>(tile));
            MarchToTent(tent);
        });
}

void NewYearActive::MarchToTent(const Ref<BaseTileModel>& tent) {
    WorldMapSystem& world = tent->ParentSystem;
    // Handed to the checker as the step to take afterwards, not run here. It holds a reference to
    // the tent, which nobody else may keep after HelpSomeOne has returned.
    const auto march = [tent, &world] {
        world.ShowHeroMarchView(tent, world.MarchController().GetDefaultMarchMethod(tent));
    };
    WorldMapMarchChecker::sPvpPreMarchConditionChecker.Check(world, tent, nullptr, {&world, march}, nullptr);
}

// ---- its page ----

namespace {

class NewYearActiveView : public UIItem {
public:
    NewYearActiveView() : mActivity(GetActivity<NewYearActive>()) {}

private:
    void OnBind(Binder& node) override {
        node("mNodeTime", mTime);
        node("NodeTrans/Buttons/mBtnRwd", [this] {
            // "Possible rewards"
            ActivityCommonRewardView::Open(Lang::GetString("luckytreasure04"), "", EnumActivityRewardViewSize::Small,
                                           mActivity->Rwd);
        });
        node("NodeTrans/Buttons/mBtnGo", mGoButton, &NewYearActiveView::OnClickGo);
        node("NodeTrans/mLblAttackCount", mAttacksLeft)("NodeTrans/mLblHelpCount", mHelpLeft);
        node("NodeGuide", mHelpHint)("NodeGuide/mBtnHelp", &NewYearActiveView::OnHintRead);
    }

    void OnInitializeComponent() override {
        mTime->SetGameActivity(mActivity);
        mHelpHint->SetActive(false);
        // Subscribed before the request below, so that its answer finds the page listening.
        mActivity->Refreshed.Subscribe({this, &NewYearActiveView::RefreshView}).AddTo(Disposables());
        // The numbers of fights and helps belong to a day, so the data are requested again when a
        // new one begins.
        AskEachDay(*mActivity, {mActivity, &NewYearActive::GetViewData}).AddTo(Disposables());
        mActivity->GetViewData();
    }

    void RefreshView() {
        // Indexed by the value of TentStatus, so the order must follow that enum: None, Placed,
        // Open.
        static constexpr int32_t labels[] = {166227, 166228, 166229};  // "Pitch the tent", "Guard the tent", "Fight"
        const NewYearActive& event = *mActivity;
        // The server counts what has been used, the page shows what is left: 1 of 5 fights done
        // reads "4/5".
        const auto left = [](int32_t key, int32_t done, int32_t max) {
            return Format("{0} {1}/{2}", Lang::GetString(key), max - done, max);
        };
        mHelpHint->SetActive(event.CanCallHelp && event.ShowGuide);
        mAttacksLeft->SetText(left(166234, event.CurAttackNum, event.MaxAttackNum));  // "Fights left:"
        mHelpLeft->SetText(left(166235, event.CurHelpNum, event.MaxHelpNum));         // "Help for allies left:"
        // Once the fights are used up the button is locked in each status, so it no longer leads
        // to pitching or guarding the tent either.
        mGoButton->SetInteractable(event.CurAttackNum < event.MaxAttackNum);
        mGoButton->SetButtonText(Lang::GetString(labels[static_cast<size_t>(event.PositionStatus)]));
    }

    void OnHintRead() {
        // Kept in the activity and not in the page, so the hint doesn't return when the page is
        // opened again.
        mActivity->ShowGuide = false;
        mHelpHint->SetActive(false);
    }

    void OnClickGo() {
        // Decided before BackToUIMain, as a fight needs no map and the page stays open for the new
        // numbers. The other two cases lead to the map, so the windows have to close first.
        if (mActivity->PositionStatus == TentStatus::Open) return mActivity->GotoAttack();
        UIManager::BackToUIMain();
        // In the other branch Position is a real location, because GetViewData sets None whenever
        // it is -1.
        if (mActivity->PositionStatus == TentStatus::None)
            Systems().WorldMap()->NewYearActiveController().ShowPlaceHolder();
        else
            HomeKingdomJumper(mActivity->Position).Goto();
    }

    const Ref<NewYearActive> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mHelpHint;
    Ref<StyledButton> mGoButton;
    Ref<StyledText> mAttacksLeft, mHelpLeft;
};

}  // namespace

ACTIVITY_MAKER(NewYearActive, NewYearActiveView)

std::string NewYearActive::GetTipStr() { return Lang::GetString("springfestips", FailureTimes); }

}  // namespace SpringFestival
