/*
 * Draws the ladder's page in two layers: city models hang on the places of a stage scene, and over
 * them lie flat items with name and score, moved to where the stage's camera sees each place. All
 * data comes from the activity's model; its subjects lead to RefreshView, which redraws
 * everything, and taps go back to the activity as requests. The stage must be created before the
 * cities are shown, and the camera fitted before the items are placed. On unloading the cities go
 * first, then the stage.
 */
#include "activities/battles/ladder/LadderCompetitionMainView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/ladder/LadderCompetitionStageRender.h"
#include "activities/battles/ladder/TenLevelBuffView.h"
#include "activities/battles/ladder/TenLevelRewardsView.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/ItemHelper.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "player/ranks/RankSystem.h"
#include "scene/properties/CategorizedCacheProperty.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

namespace Ladder {

using Pay = LadderCompetitionActivity::Pay;

// ---- a rival ----

namespace {

// Shows who the opponent is, before the attack.
class LadderCompetitionCityView : public UIAlertBody {
public:
    static void Open(int32_t cityIndex) { OpenAlert<LadderCompetitionCityView>()->SetData(cityIndex); }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Body/PlayerHead", mPlayerHead)("Body/Lines/Level/Value", mLevel);
        node("Body/Lines/Server/Value", mServer)("Body/Lines/Score/Value", mScore);
        node("Bottom/mBtnAttack", &LadderCompetitionCityView::OnAttack);
    }
    void OnInitializeComponent() override {
        // When the cities change, another rival may stand in this one's place.
        GetActivity<LadderCompetitionActivity>()
            ->CitiesChanged.Subscribe({this, &LadderCompetitionCityView::CloseAlert})
            .AddTo(Disposables());
    }
    // Doesn't check the index itself: OnCity has done so right before opening.
    void SetData(int32_t cityIndex) {
        const LadderCityInfo& rival = *GetActivity<LadderCompetitionActivity>()->Model->ListCityInfos[cityIndex];
        // Only the index is kept for the attack. It goes on meaning this rival because the alert
        // closes as soon as CitiesChanged fires.
        mCityIndex = cityIndex;
        // With "ABC" and "Rex" the title is "(ABC)Rex"; without an abbreviation it is just "Rex".
        mTitle->SetText(AsTyped((rival.Abbr.empty() ? "" : "(" + rival.Abbr + ")") + rival.Name));
        mPlayerHead->SetPlayerInfo(rival.Uid, rival.PicVer);
        mLevel->SetText(BuildingUtils::GetEntireBuildLevelDisplayText(rival.Lv));
        mServer->SetText(ServerSpec::Label(rival.Server));
        mScore->SetText(std::to_string(rival.Score));
    }
    void OnAttack() {
        GetActivity<LadderCompetitionActivity>()->SendLadderCompetitionFightCommand(mCityIndex);
        CloseAlert();
    }

    int32_t mCityIndex = 0;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mTitle, mLevel, mServer, mScore;
};

}  // namespace

// A rival's city on the stage, with name and score over it.
class LadderCompetitionCity : public UIItem {
public:
    LadderCompetitionCity() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

    void SetData(int32_t cityIndex, bool comesIn) {
        const LadderCityInfo& rival = *mActivity->Model->ListCityInfos[cityIndex];
        // Set before the rest, because Hang() finds the place on the stage by this index.
        mCityIndex = cityIndex;
        mRivalScore->SetText(Format("{0} ({1})", rival.Score, AsTyped(rival.Name)));
        // The model depends on the level alone, so a refresh or another rival of the same level
        // keeps it: 12 after 12 loads nothing, 15 after 12 does. mShownLevel begins at 0, so a
        // first city of level 1 or more is loaded.
        if (rival.Lv != mShownLevel) RenderCity(rival.Lv);
        mRivalInfo->SetActive(!rival.Destroyed);
        // Has to follow RenderCity, which drops the old fire; the new one hangs on the model that
        // is there now.
        ShowFire(rival.Destroyed);
        SyncHangPosition();
        // Comes last, as it hides the name that was just shown and shifts the model away from its
        // place.
        if (comesIn) PlayEnterAni();
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeCity", &LadderCompetitionCity::OnCity)("mNodeInfo", mRivalInfo);
        node("mNodeInfo/mScoreLable", mRivalScore);
    }
    Ptr<Node> Hang() const { return mActivity->StageRender->CityHang(mCityIndex); }

    void RenderCity(int32_t level) {
        constexpr int32_t plainSkin = 3000;
        const AssetBundleCacheContext model =
            BuildingUtils::GetMainBuildRenderBundleAssetName_World(level, plainSkin, /*withSetting=*/false);
        mShownLevel = level;
        // The fire hangs on a node inside the old model, so it goes before that model is replaced.
        mFire = nullptr;
        mCity = Make<AssetBundleRenderProperty>("CityLoader");
        if (mCity->ReloadSelfManagedAsset(model.Loader, model.Locator, model.AssetName))
            mCity->SetParent(Hang(), /*keepWorldPlace=*/false);
    }

    // Starts from no fire each time, so repeated refreshes never stack two. Without a loaded
    // model, or without a "Center" node in it, the city shows none.
    void ShowFire(bool burns) {
        mFire = nullptr;
        const Ptr<Node> city = mCity ? mCity->Target() : nullptr, center = city ? city->FindDeep("Center") : nullptr;
        if (!burns || !center) return;
        const auto effect =
            WorldMapRenderCacheManager::GetWorldMapTileEffectAsset(EnumWorldMapTileEffectType::CatchFire);
        mFire = Make<AssetBundleRenderProperty>("FireLoader");
        if (mFire->ReloadSelfManagedAsset(effect->Loader, effect->Locator, effect->AssetName))
            mFire->SetParent(center, /*keepWorldPlace=*/false);
    }

    // Turns the place's position in the world into one within the parent of this item, as seen by
    // the stage's camera. The result depends on the camera's zoom and the parent's scale, so
    // FitStage has to run before. If there is no place or the conversion fails, the item stays
    // where it was.
    void SyncHangPosition() {
        Vector2 place;
        const Ptr<Node> hang = Hang();
        if (hang && Agent::WorldToRectTransformLocalPosition(Root()->Parent(), mActivity->StageRender->GetCamera(),
                                                             hang->Position(), place))
            Root()->SetAnchoredPosition(place);
    }

    // A new city slides to its place, and gets its name only then.
    void PlayEnterAni() {
        constexpr double seconds = 0.25;
        const Ptr<Node> hang = Hang();
        // Returns before the name is hidden: without a model there is no slide, and nothing would
        // show the name again.
        if (!hang || !mCity || !mCity->Target()) return;
        // Holds the rival itself, not the index, since the list may be replaced during the quarter
        // of a second. Destroyed is read only at the end, so a city that burns meanwhile stays
        // without a name.
        const auto showInfo = [this, rival = mActivity->Model->ListCityInfos[mCityIndex]] {
            mRivalInfo->SetActive(!rival->Destroyed);
        };
        mRivalInfo->SetActive(false);
        // One unit to the side of its place; the tween brings it back to zero, where RenderCity
        // had put it.
        mCity->SetLocationPosition({-1, 0, 0});
        Tween::MoveLocal(mCity->Target(), Vector3::Zero, seconds);
        Timer::After(seconds, {this, showInfo}).AddTo(Disposables());
    }

    // Only the first reason that applies is told: with no challenges left, a burnt city too
    // answers that he has none. The list may have become shorter than the index, and then a tap
    // does nothing. The fight command checks the march and the index again, as time passes while
    // the alert is open.
    void OnCity() {
        const LadderCompetitionInfoModel& model = *mActivity->Model;
        if (mCityIndex >= std::ssize(model.ListCityInfos)) return;
        if (model.LeftChallengeCount.Value() < 1) return ToastOf("ladder_no_life");
        if (mActivity->IsAttackingPlayer) return ToastOf("ladder_troops_marching");
        if (model.ListCityInfos[mCityIndex]->Destroyed) return ToastOf("ladder_destroyed");
        LadderCompetitionCityView::Open(mCityIndex);
    }

    const Ref<LadderCompetitionActivity> mActivity;
    int32_t mCityIndex = 0, mShownLevel = 0;
    // Keep this order: members are destroyed in reverse, so the fire goes before the city it hangs
    // on.
    Ref<AssetBundleRenderProperty> mCity, mFire;
    Ref<Node> mRivalInfo;
    Ref<StyledText> mRivalScore;
};

// ---- the stage ----

LadderCompetitionMainView::LadderCompetitionMainView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void LadderCompetitionMainView::Open() {
    UIManager::CreateActionBarView<LadderCompetitionMainView>(ViewLayer::ActionBarView,
                                                              /*isFullScreen=*/true);
}

void LadderCompetitionMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("ladder_title"));
    ActionProvider->SetNeedBlockScene(false);  // the stage is drawn there
}

void LadderCompetitionMainView::OnBind(Binder& node) {
    node("NodeTop/m_sprRank", mGradeIcon, &TenLevelRewardsView::Open)("NodeTop/Texts/mSprProgress", mProgress);
    node("NodeTop/Texts/mSprProgress/m_lblScore", mOwnScore)("NodeTop/Texts/m_lblRank2", mRank);
    node("NodeTop/mBtnRank", [] { Systems().Rank()->ShowRankListView(EnumRankType::LadderRankList); });
    node("mTitleLabel", mSeasonTimeLeft)("mCityContainer", mCityParent);
    const std::string bottom = "mBottomInfoNode/";
    node(bottom + "Lines/mRefreshLabel", mTimeToRefresh)(bottom + "Lines/Life/mChallangeValue", mChallengeCount);
    node(bottom + "Lines/Life/mBtnAdd", &LadderCompetitionMainView::OnBuyChallenge);
    node(bottom + "Buttons/mBuffBtn", &TenLevelBuffView::Open);
    node(bottom + "Buttons/mRefreshBtn", &LadderCompetitionMainView::OnBuyCities);
    node(bottom + "Buttons/mSetTroopsBtn", [] { Systems().WorldMap()->ShowLadderMarchView(); });
    node(bottom + "Buttons/mMailBtn", &LadderCompetitionMainView::OnReports);
    node(bottom + "Buttons/mMailBtn/mNewBattleReportTip", mReportRedDot);
}

void LadderCompetitionMainView::OnInitializeComponent() {
    LadderCompetitionInfoModel& model = *mActivity->Model;
    // Comes first, as the cities hang on the stage's nodes and are placed through its camera.
    mActivity->StageRender->Create();
    // One item for each place on the stage. They stay hidden until ShowCities has a rival for
    // them.
    for (int32_t i = 0; i < LadderCompetitionStageRender::CITY_NUM; ++i) {
        mCities.push_back(AddSubitemToNode<LadderCompetitionCity>(mCityParent));
        mCities.back()->SetActive(false);
    }
    mSeasonTimeLeft->Pattern = Lang::GetString("ladder_time2");  // "The season ends in {0}"
    mSeasonTimeLeft->Until(mActivity->Info.EndTime, [] { UIManager::BackToUIMain(); });
    mTimeToRefresh->Pattern = Lang::GetString("ladder_auto_refresh_tip");
    mReportRedDot->SetActive(false);

    const auto showChallengesLeft = [this](int32_t left) { mChallengeCount->SetText(std::to_string(left)); };
    // The fight doesn't fire CitiesChanged, so the page redraws here, and the new report lights
    // the dot on the mail button.
    const auto onFought = [this](int32_t) {
        RefreshView();
        mReportRedDot->SetActive(true);
    };
    model.LeftChallengeCount.Subscribe({this, showChallengesLeft}).AddTo(Disposables());
    mActivity->CitiesChanged.Subscribe({this, &LadderCompetitionMainView::RefreshView}).AddTo(Disposables());
    // Each day he can buy attacks again.
    AskEachDay(*mActivity, {mActivity, &LadderCompetitionActivity::AskForCities}).AddTo(Disposables());
    mActivity->LadderCompetitionFightObserver.Subscribe({this, onFought}).AddTo(Disposables());
    // Cities that are still valid are drawn without a request. Otherwise the page waits for the
    // answer, which reaches it through CitiesChanged; that is why the subscriptions are made
    // before.
    if (!model.IsCitiesInfoExpired()) return RefreshView();
    mActivity->AskForCities();
    mActivity->Reports->SendMailListCommand(nullptr);  // not each time: new ones are pushed
}

// Positions come from the layout, which runs after the first frame.
void LadderCompetitionMainView::OnShow() {
    UIActionBarBaseView::OnShow();
    // RefreshView may have called ShowCities already, but while the container has no size FitStage
    // does nothing. This call sets the zoom and places the items again.
    Timer::NextFrame({this, &LadderCompetitionMainView::ShowCities}).AddTo(Disposables());
}

void LadderCompetitionMainView::OnUnloaded() {
    // The items let go of their models before the stage they hang on is destroyed.
    mCities.clear();
    RemoveSubitemsFromNode(mCityParent);
    mActivity->StageRender->Destroy();
    UIActionBarBaseView::OnUnloaded();
}

void LadderCompetitionMainView::RefreshView() {
    const LadderCompetitionInfoModel& model = *mActivity->Model;
    mGradeIcon->SetHotImageId(model.GradePicture());
    mOwnScore->SetText(std::to_string(model.CurScore.Value()) + model.MaxScoreText());
    // With the grade, as each has a ranking of its own: whoever climbs begins low in the next one.
    const std::string grade = model.LadderRank < 1 ? "" : model.GradeName() + " - ";  // not known yet
    mRank->SetText(grade + Lang::Labelled(Lang::GetString(Lang::Rank), model.SelfRank));
    mProgress->SetValue(model.Progress());
    // If the answer brought a time that is over as well, the refresh after it could ask again, and
    // so on without end; the flag allows one ask. The timer ends with the page.
    const auto askOnce = [this] {  // not at once: the server may be a moment late
        if (!std::exchange(mHasAskedForNext, true))
            Timer::After(2, {mActivity, &LadderCompetitionActivity::AskForCities}).AddTo(Disposables());
    };
    // Set anew at each refresh, since new cities bring a new time.
    AskAfter(*mTimeToRefresh, model.LadderCityRefreshTime, *mActivity, {this, askOnce});
    ShowCities();
}

// Fits all cities and their names on a screen of any shape.
void LadderCompetitionMainView::FitStage() {
    constexpr Vector2 stage{7.2f, 7.5f};  // as large as the camera sees it
    constexpr float phoneWidth = 640;
    const Vector2 room = mCityParent->Size();
    const Ptr<Camera> camera = mActivity->StageRender->GetCamera();
    // Before the layout has run the size may be 0, and the divisions below would fail. The zoom
    // and the scale then stay as they are.
    if (!camera || room.x <= 0 || room.y <= 0) return;
    // World units for one unit of the screen. The larger ratio wins, so that both width and height
    // fit: a room of 768 x 600 gives 7.2 / 768 = 0.009375 and 7.5 / 600 = 0.0125, so 0.0125 is
    // taken. The smaller one would cut off the stage's height.
    const float worldPerUnit = std::max(stage.x / room.x, stage.y / room.y);
    // Names shrink and grow with the cities. A room 640 wide that is limited by its width gives 1;
    // the room of 768 x 600 gives 0.01125 / 0.0125 = 0.9.
    const float nameScale = stage.x / phoneWidth / worldPerUnit;
    // Half the height of the whole window in world units, not of the container: at 0.0125 and a
    // window 1024 high it is 6.4.
    camera->SetZoom(worldPerUnit * Agent::windows()->Size().y / 2);
    mCityParent->SetLocalScale({nameScale, nameScale, 1});
}

void LadderCompetitionMainView::ShowCities() {
    FitStage();
    const auto count = std::ssize(mActivity->Model->ListCityInfos);
    // Used up by the first call after a purchase, so later refreshes don't let the same cities
    // slide in again.
    const bool comesIn = std::exchange(mCitiesComeIn, false);
    for (int32_t i = 0; i < std::ssize(mCities); ++i) {
        // Items without a rival are hidden and get no data: with three rivals, 0 to 2 are filled
        // and 3 and 4 stay off.
        mCities[i]->SetActive(i < count);
        if (i < count) mCities[i]->SetData(i, comesIn);
    }
}

// ---- what he buys ----

// Nothing is bought during a march: the result, shown at its end, would bring back the cities and attacks of before.
void LadderCompetitionMainView::OnBuyCities() {
    if (mActivity->IsAttackingPlayer) return ToastOf("ladder_troops_marching");
    const auto onPaid = [this](Pay by) {
        mCitiesComeIn = true;  // until the next cities: if the server refuses these, those that come by themselves
        mActivity->SendLadderCompetitionAttackOpenCommand(by, Pay::Nothing);
    };
    LadderCompetitionActivity::AskToPay(Lang::GetString("ladder_buy_refresh"), LadderCompetitionActivity::RefreshItem,
                                        mActivity->Model->RefreshGold, {this, onPaid});
}

void LadderCompetitionMainView::OnBuyChallenge() {
    const LadderCompetitionInfoModel& model = *mActivity->Model;
    if (mActivity->IsAttackingPlayer) return ToastOf("ladder_troops_marching");
    // With 2 of 3 bought he may go on; with 3 of 3 he is told of the limit and isn't asked to pay.
    if (model.LifeHasBuy >= model.LifeMaxBuy) return ToastOf("ladder_buy_life_limit");
    // Bound to the activity, as it needs nothing of the page. The callback in OnBuyCities is bound
    // to the page because it sets mCitiesComeIn.
    const auto onPaid = [activity = mActivity.Raw()](Pay by) {
        activity->SendLadderCompetitionAttackOpenCommand(Pay::Nothing, by);
    };
    LadderCompetitionActivity::AskToPay(Lang::GetString("ladder_buy_life", model.LifeHasBuy, model.LifeMaxBuy),
                                        LadderCompetitionActivity::ChallengeItem, model.LifeGold, {mActivity, onPaid});
}

void LadderCompetitionMainView::OnReports() {
    // Goes out at the tap, before the list is there; the next fight lights it again.
    mReportRedDot->SetActive(false);
    const auto open = [] { Systems().Mail()->ShowMailListView(Mail::EnumMailChannelID::CHANNELID_LADDER); };
    // A list that is already there opens at once. Otherwise it is asked for first, and the mail
    // view opens from the callback.
    if (mActivity->Reports->HasList()) return open();
    mActivity->Reports->SendMailListCommand(nullptr, open);  // a refusal doesn't hide those that were pushed
}

}  // namespace Ladder
