/*
 * Turns single facts about a hero into texts, sprites and visibility on widgets that the caller
 * passes in. What goes on after a call belongs to the caller: the level subscription and the
 * armband effects are put into a DisposableGroup that the caller clears. The one thing kept here
 * is the full-size default photo, loaded on first use and shared from then on.
 */
#include "heroes/views/HeroCardHelper.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/core/Slot.h"
#include "engine/ui/text/Text.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/controls/UIHotImage.h"
#include "ui/core/UIObject.h"

namespace {

// The sprite is made from the texture, so the two are kept together and the texture stays loaded
// as long as the sprite is in use.
struct DefaultPhoto {
    DisposableAsset<Texture> texture;
    Ref<Sprite> sprite;
};
Slot<DefaultPhoto> defaultPhoto;

}  // namespace

namespace HeroCardHelper {

// Without a hero the text is emptied, so that a reused card doesn't keep the last name.
void ShowHeroName(Ptr<Text> text, Ptr<const HeroCardInfo> hero) {
    if (text) text->SetText(hero ? hero->Name() : "");
}

void ShowHeroQuality(Ptr<Image> image, Hero hero) { SetSpriteName(image, hero.Config.GetQualityIcon()); }
void ShowHeroType(Ptr<Image> image, Hero hero) {
    SetSpriteName(image, HeroIconSpec::GetAttrTypeIcon(hero.Config.Type()));
}

// Writes the level now and again at each SubjectRefresh, until `following` lets go of the
// subscription. The callback holds the hero by reference, so it must not run once the hero is
// gone.
void ShowHeroLevel(Ptr<Text> text, Ptr<Image> levelBg, HeroCardInfo& hero, DisposableGroup& following) {
    const Callback<> show(text.Raw(), [text, &hero] { text->SetText(std::to_string(hero.Level())); });
    show();
    hero.SubjectRefresh.Subscribe([show] { show(); }).AddTo(following);
    SetSpriteName(levelBg, HeroIconSpec::GetLevelBgImg(hero.Level(), hero.Config.GetMaxLevel()));
}

void ShowHeroLevel(Ptr<Text> text, Hero hero) { text->SetText(Format("Lv.{0}", hero.Level())); }

void ShowHeroRank(Ptr<Image> rank, Ptr<Image> stage, Ptr<Image> bg, Hero hero) {
    ShowHeroRank(rank, stage, bg, hero.RankLevel(), hero.RankSmallStage());
}

// `rank` is used unchecked, so it has to be given, unlike the other two images.
void ShowHeroRank(Ptr<Image> rank, Ptr<Image> stage, Ptr<Image> bg, int32_t rankLevel, int32_t smallStage) {
    SetSpriteName(rank, HeroIconSpec::GetRankIcon(rankLevel));
    if (bg) SetSpriteName(bg, HeroIconSpec::GetRankBG(rankLevel));
    if (stage) SetSpriteName(stage, HeroIconSpec::GetRankStageIcon(smallStage));
}

void ShowHeroStar(const RefList<Image>& stars, Hero hero) { ShowHeroStar(stars, hero, hero.Star()); }

void ShowHeroStar(const RefList<Image>& stars, Hero hero, int32_t starCount) {
    const auto places = static_cast<int32_t>(stars.size());
    const int32_t maxStars = hero.GetMaxStar();
    // Stars beyond the row turn places red from the left: with 5 places and 7 stars, 7 - 5 = 2, so
    // the first two are red and the other three plain. With 3 stars the result is -2, and no place
    // is red.
    const int32_t redStars = starCount < 2 * places ? starCount - places : 0;  // below 0: none
    for (int32_t i = 0; i < places; ++i) {
        // A hero who can reach only 3 stars shows 3 places in a row of 5.
        stars[i]->SetActive(i < maxStars);
        const char* plainStar = i < starCount ? "hv_star_new" : "hv_star_gray_new";
        SetSpriteName(stars[i], i < redStars ? "hv_star_new_red" : plainStar);
    }
}

void ShowHeroPower(Ptr<Text> text, Hero hero) {
    // The product is a float, and the cast below drops its fraction: a power of 1001 with a factor
    // of 1.5 gives 1501.5 and reads 1501.
    const float power = HeroArmbandSpec::PowerFactor(hero.ArmbandData) * static_cast<float>(hero.Power);
    text->SetText(std::to_string(static_cast<int64_t>(power)));
}

// The owned number isn't capped, so 30 pieces where 20 are needed read "30/20" and give true.
bool ShowHeroPiece(Ptr<Text> text, Hero hero) {
    const int32_t owned = HeroSources::Heroes().HeroPieceManager.GetHeroPieceCount(hero.Id);
    text->SetText(Format("{0}/{1}", owned, hero.Config.GetPieceCount()));
    return owned >= hero.Config.GetPieceCount();
}

void ShowHeroTroopNumber(Ptr<Text> text, Hero hero) { text->SetText(std::to_string(hero.LeaderShip)); }

void ShowHeroStatus(Ptr<Node> status, Ptr<Node> icon, Ptr<Text> text, Hero hero) {
    status->SetActive(!hero.IsIdle());
    if (hero.IsIdle()) return;
    // Death is ruled out separately, so that a dead hero gets the status text but not the icon.
    const bool isHeld = hero.IsCaptured() && hero.Status != EnumHeroStatus::Death;
    if (icon) icon->SetActive(isHeld && hero.HeroDataSource == EnumHeroDataSource::Others);
    text->SetText(HeroSpec::GetHeroStatusText(hero.Status, hero.HeroDataSource));
}

void ShowTrialTime(Ptr<Node> part, Ptr<CountdownLabel> time, Ptr<HeroCardInfo> hero) {
    const Ptr<LimitHeroCardInfo> onTrial = Cast<LimitHeroCardInfo>(hero);
    // The cast gives null for a hero who isn't on trial. A limit of 0 or less also counts as
    // having no end, so the part is hidden then too.
    const bool ends = onTrial && onTrial->GetLimitTime() > 0;
    part->SetActive(ends);
    // The countdown is stopped as well as hidden, or the one for an earlier hero would run on.
    if (ends)
        time->UntilMs(onTrial->GetLimitTime());
    else
        time->Stop();
}

void ShowArmband(UIContainer& view, Hero hero, Ptr<UIHotImage> icon, Ptr<Node> behind, Ptr<Node> over,
                 DisposableGroup& effects) {
    // The feature has to be switched on, and the hero has to be an S hero who can reach at least 5
    // stars.
    const bool canWear = HeroSources::Switches().HeroArmbandSwitch && hero.Config.IsHeroS() && hero.GetMaxStar() > 4;
    // Cleared before the early return, so that the lights of the hero shown before go out even if
    // this one can't wear an armband.
    effects.Clear();
    icon->GetNode()->Parent()->SetActive(canWear);
    if (!canWear) return;
    Ref<HeroArmband> armband = hero.ArmbandData;
    // Only an armband that the hero really has gets effects; the substitute below serves for its
    // icon alone.
    if (armband)
        PlayArmbandEffects(view, *armband, behind, over, effects);
    else
        armband = Make<HeroArmband>();  // the first one, which the hero could wear
    if (armband->Config) icon->SetHotImageId(std::string(armband->Config->Icon));
}

// Adds to `effects` without clearing it, so a caller other than ShowArmband has to clear the group
// first, or the lights pile up. The stage light goes behind the icon and the level light over it,
// and each appears on its own condition.
void PlayArmbandEffects(UIContainer& view, const HeroArmband& armband, Ptr<Node> behind, Ptr<Node> over,
                        DisposableGroup& effects) {
    const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle");
    const int32_t level = armband.OverallLevel();
    if (armband.Stage() == 2)  // gold
        view.CreateRemoteEffect(bundle, "E_HeroArmBand_2jiebeiguang", behind, 0, /*includeLoadDuration=*/false, nullptr,
                                &effects);
    // The level is padded to two digits in the effect's name, so level 3 plays
    // "E_HeroArmBand_lv03"; level 0 has no light.
    if (level > 0)
        view.CreateRemoteEffect(bundle, Format("E_HeroArmBand_lv{0:D2}", level), over, 0, /*includeLoadDuration=*/false,
                                nullptr, &effects);
}

Ptr<Sprite> GetHeroDefaultPhotoSpriteFull() {
    if (!defaultPhoto->sprite) {
        defaultPhoto->texture = AssetBundleLoader::LoadAssetAsDisposable<Texture>(
            EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("hero9999/res.assetbundle"), "");
        defaultPhoto->sprite = Sprite::Create(defaultPhoto->texture.LoomEngineAsset());
    }
    return defaultPhoto->sprite;
}

Ptr<Sprite> GetHeroDefaultPhotoSpriteSmall() { return SpriteCollectionManager::GetSprite("default_hero_head_icon"); }

// This only builds the locator and loads nothing; Hero3DView asks whether it is undefined before
// it uses it.
AssetBundleLocator GetHero3DModelURL(const std::string& icon3d) {
    return AssetBundleLocator::CreateWithFix(icon3d + "/res.assetbundle");
}

void SetSpriteName(Ptr<Image> image, const std::string& name) {
    image->SetSprite(SpriteCollectionManager::GetSprite(name));
}

// A part named in both masks is shown, because Shown alone decides the state. With Shown = 1 and
// Hidden = 2, part 1 is switched on, part 2 off, and part 4 isn't touched.
void SwitchParts(const PartSwitches& switches, std::initializer_list<std::pair<uint32_t, Ptr<Node>>> nodesOfParts) {
    for (const auto& [part, node] : nodesOfParts)
        if ((switches.Shown | switches.Hidden) & part) node->SetActive(switches.Shown & part);
}

bool IsInGuide(Section_Index_Enum section) {
    const Ptr<GuideSystem> guide = Systems().Guide();
    // While there is no guide system, the answer is simply false.
    return guide && guide->IsInGuideProcess(section);
}

}  // namespace HeroCardHelper
