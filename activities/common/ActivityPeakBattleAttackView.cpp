/*
 * Plays a short fight between two cities as a timed sequence over an alert. Open fills both sides
 * and starts PlayFight, which schedules the clash, the result if one is wanted, and the closing.
 * Whatever closes the alert, OnDestroy hands control back to the caller. City skins that aren't on
 * the device yet load alongside and don't hold up the sequence.
 */
#include "activities/common/ActivityPeakBattleAttackView.h"

#include "app/localization/LocalizationService.h"
#include "assets/content/AssetDownloader.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingUtils.h"
#include "engine/time/Timer.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "scene/properties/CategorizedCacheProperty.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace {

// These two have no content of their own; ShowResult uses them to choose which piece is put under
// the result's effect.
struct ActivityPeakBattleVictory : UIItem {};
struct ActivityPeakBattleLose : UIItem {};

AssetBundleLocator EffectBundle() { return AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"); }

}  // namespace

void PeakBattleAttackModel::ParseFrom(const SFSObject& data) {
    data.Read("win", Win).Read("sid", Sid).Read("name", Name);
    data.Read("rank", Rank).Read("level", Level).Read("skin", SkinId);
}

// The outcome is told from the attacker's side: only his Win is read, never the defender's.
void ActivityPeakBattleAttackView::Open(const Side& attacker, const Side& defender, Course course, Callback<> onEnd) {
    const auto body = OpenAlert<ActivityPeakBattleAttackView>();
    body->mOnEnd = std::move(onEnd);
    body->ShowCity(Left, attacker);
    body->ShowCity(Right, defender);
    body->PlayFight(course, attacker.City.Win);
}

void ActivityPeakBattleAttackView::OnBind(Binder& node) {
    node("mNodeCity/mlayer3D{0}", mCityViews, 2)("mNodeCity/mlblRank{0}", mRanks, 2);
    node("mNodeCity/mlblServerAndName{0}", mNames, 2)("mlblBattleDesc", mTimeLeft);
    node("mParticle_hong", mRedGlow)("mParticle_lan", mBlueGlow)("mParticle_gongji", mClash);
    node("mParticle_victory", mVictory)("mParticle_lose", mDefeat)("mFightIcon", mFightIcon);
}

void ActivityPeakBattleAttackView::OnInitializeComponent() {
    if (LocalizationService::Instance().IsChinese())
        mFightIcon->SetSprite(SpriteCollectionManager::GetSprite("peakbattle_duizhan"));
}

void ActivityPeakBattleAttackView::OnDestroy() {
    UIAlertBody::OnDestroy();
    // Posted, so that the caller's next step runs after this view has finished closing. The
    // exchange leaves the member empty, so the callback is handed over just once.
    Timer::Post(std::exchange(mOnEnd, nullptr));
}

// A skin that must be downloaded first replaces the plain city later.
void ActivityPeakBattleAttackView::ShowCity(Place place, const Side& side) {
    const PeakBattleAttackModel& city = side.City;
    const Ref<HQSkin3DView>& view = mCityViews[place];
    const AssetBundleCacheContext skin =
        BuildingUtils::GetMainBuildRenderBundleAssetName_World(city.Level, city.SkinId, /*withSetting=*/false);
    const bool isHere = !AssetDownloader::NeedDownload(skin.Loader, skin.Locator);
    // Skin 0 stands in for a skin that isn't here, at the city's real level.
    view->ShowSkin(isHere ? city.SkinId : 0, city.Level);
    if (!isHere) {
        // Copies the skin and level, because Side merely refers to the caller's model, which may
        // be gone when the download ends.
        const auto show = [view, skinId = city.SkinId, level = city.Level] { view->ShowSkin(skinId, level); };
        AssetDownloader::Download(skin.Loader, skin.Locator, {this, show}).AddTo(Disposables());
    }
    mRanks[place]->SetText(side.Standing);
    mNames[place]->SetText(Format("{0}#{1}", city.Sid, AsTyped(city.Name)));
}

void ActivityPeakBattleAttackView::PlayFight(Course course, bool hasWon) {
    // All times count from the opening, not from the step before. With a result: clash at 2,
    // result at 3, closing at 5 seconds. Without one: clash at 2, closing at 3.
    constexpr double secondsToClash = 2, secondsToResult = 3, secondsToEndWithResult = 5, secondsToEndWithout = 3;
    const bool hasResult = course == Course::WithResult;
    CreateRemoteEffect(EffectBundle(), "E_PeakBattleAttack_hong", mRedGlow);
    CreateRemoteEffect(EffectBundle(), "E_PeakBattleAttack_lan", mBlueGlow);

    mTimeLeft->Pattern = Lang::GetString("Dianfengzhizhan_4");  // "The fight begins in {0}"
    mTimeLeft->Write = [](int32_t left) { return std::to_string(left); };
    mTimeLeft->For(secondsToClash);
    // Ties each step to this view, so that steps still waiting are dropped if the alert closes
    // early.
    const auto runAfter = [this](double seconds, auto step) {
        Timer::After(seconds, {this, step}).AddTo(Disposables());
    };
    runAfter(secondsToClash, [this] {
        mTimeLeft->SetActive(false);
        CreateRemoteEffect(EffectBundle(), "E_PeakBattleAttack_gongji", mClash);
    });
    if (hasResult) runAfter(secondsToResult, [this, hasWon] { ShowResult(hasWon); });
    // Closing leads to OnDestroy, and from there to the caller's onEnd.
    runAfter(hasResult ? secondsToEndWithResult : secondsToEndWithout, [this] { CloseAlert(); });
}

void ActivityPeakBattleAttackView::ShowResult(bool hasWon) {
    if (hasWon) {
        CreateRemoteEffect(EffectBundle(), "E_PeakBattleAttack_shengli", mVictory);
        AddSubitemToNode<ActivityPeakBattleVictory>(mVictory);
    } else {
        CreateRemoteEffect(EffectBundle(), "E_PeakBattleAttack_shibai", mDefeat);
        AddSubitemToNode<ActivityPeakBattleLose>(mDefeat);
    }
}
