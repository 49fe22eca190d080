/*
 * Shows the player's own head with level, stamina and a red dot, and opens his page on a click.
 * Each time the item is shown, it drops its earlier subscriptions and makes new ones to the
 * player's models, which then drive the texts, the bar and the picture. The red dot is polled
 * instead, by a timer kept in the same Disposables.
 */
#include "ui/cells/UserNodeItem.h"

#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/Selectable.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "ui/controls/PrefabContent.h"

namespace {
// Away from his own kingdom he can't open the page that has them.
bool HasMilitaryReward() {
    return !User().IsInAnyCrossServerState() && MilitaryRank::IsInActivity() && MilitaryRank::Bulb().Value();
}
}  // namespace

void UserNodeItem::OnBind(Binder& node) {
    node("Head/m_playerBG", mHeadBackground, &UserNodeItem::OnClick);
    node("Head/m_pic", mHead);
    node("Head/m_stamineBar", mStaminaBar);
    node("Head/CCNode/m_level", mLevel);
    node("mRedPoint", mRedDot);
}

void UserNodeItem::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mHeadBackground, {Idientify_Index_Enum::Usernodeitem_3150200});
}

void UserNodeItem::OnShow() {
    UIItem::OnShow();
    const Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    // Without a player there is neither subscription nor timer, so UpdateRedDot can use the player
    // directly.
    if (!player) return;
    // Has to come before the timer: it clears Disposables, and would end a timer already added
    // there.
    SetupContent(*player);
    // Talents tell nobody when one can be raised.
    Timer::Every(1, {this, &UserNodeItem::UpdateRedDot}).AddTo(Disposables());
    // Sets the dot at once, without waiting for the timer.
    UpdateRedDot();
}

void UserNodeItem::UpdateRedDot() {
    SetRedPoint(Systems().Player()->LordTalentEffectProvider.CanShowLordTalentRedTip() || HasMilitaryReward());
}

void UserNodeItem::SetupContent(PlayerSystem& player) {
    Disposables().Clear();
    player.PlayerInfo.Level.Subscribe({this, [this](int32_t level) { mLevel->SetText(std::to_string(level)); }})
        .AddTo(Disposables());
    WorldInfoDataProvider& world = player.WorldInfoDataProvider;
    auto showStamina = [this, &world](int32_t stamina) {
        const int32_t maxStamina = world.GetStaminaMax();
        // The maximum is read anew whenever the stamina reports. Dividing as double keeps the
        // fraction: 30 of 120 gives 0.25, where whole numbers would give 0. A maximum of 0 leaves
        // the bar empty.
        mStaminaBar->SetValue(maxStamina > 0 ? double(stamina) / maxStamina : 0);
    };
    world.WorldInfo.Stamina.Subscribe({this, showStamina}).AddTo(Disposables());
    PlayerModel& info = player.PlayerInfo;
    info.PicVer.Subscribe({this, [this, &info](int32_t picVer) { ShowHead(info.Uid, picVer); }}).AddTo(Disposables());
}

void UserNodeItem::OnClick() { Systems().Player()->ShowPlayerInfoView(Lang::GetString(Lang::Commander), ""); }

void UserNodeItem::ShowHead(const std::string& uid, int32_t picVer) {
    // The earlier load is given up first, so that it can't put an old picture over the new one.
    // The common head then stands in until the load is done; the override is cleared because it
    // would cover that sprite.
    mHeadLoad.Dispose();
    mHead->SetOverrideSprite(nullptr);
    mHead->SetSprite(SpriteCollectionManager::GetSprite(PlayerHeadSpec::CommonHead));
    mHeadLoad = ControlBizRegister::LoadPlayerHead({uid, picVer, /*UsingThumbnailHead=*/true}, mHead);
}

void UserNodeItem::SetRedPoint(bool has) { mRedDot->SetHasDigital(has); }
