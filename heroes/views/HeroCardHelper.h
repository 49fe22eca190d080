#pragma once
// Writes one thing about a hero into a widget, so that heroes look the same everywhere.

#include "assets/bundles/AssetBundleLocator.h"
#include "engine/core/Disposable.h"
#include "engine/ui/Image.h"
#include "heroes/core/HeroDefines.h"

class CountdownLabel;
class HeroArmband;
class Text;
class UIContainer;
class UIHotImage;
enum class Section_Index_Enum : int32_t;

namespace HeroCardHelper {

using Hero = const HeroCardInfo&;

void ShowHeroName(Ptr<Text> text, Ptr<const HeroCardInfo> hero);
void ShowHeroQuality(Ptr<Image> image, Hero hero);
void ShowHeroType(Ptr<Image> image, Hero hero);
void ShowHeroLevel(Ptr<Text> text, Ptr<Image> levelBg, HeroCardInfo& hero, DisposableGroup& following);
void ShowHeroLevel(Ptr<Text> text, Hero hero);                                   // "Lv.7"
void ShowHeroRank(Ptr<Image> rank, Ptr<Image> stage, Ptr<Image> bg, Hero hero);  // stage and bg may be none
void ShowHeroRank(Ptr<Image> rank, Ptr<Image> stage, Ptr<Image> bg, int32_t rankLevel, int32_t smallStage);
void ShowHeroStar(const RefList<Image>& stars, Hero hero);
void ShowHeroStar(const RefList<Image>& stars, Hero hero, int32_t starCount);  // those beyond the row are red
void ShowHeroPower(Ptr<Text> text, Hero hero);                                 // with the armband
bool ShowHeroPiece(Ptr<Text> text, Hero hero);                                 // whether the pieces make a hero
void ShowHeroTroopNumber(Ptr<Text> text, Hero hero);
void ShowHeroStatus(Ptr<Node> status, Ptr<Node> icon, Ptr<Text> text, Hero hero);  // the icon may be none
// The time until a hero on trial leaves; hides the part for anyone else.
void ShowTrialTime(Ptr<Node> part, Ptr<CountdownLabel> time, Ptr<HeroCardInfo> hero);
// Also shows the lights of its stage and level, until `effects` is cleared. If the hero can't wear an armband, the
// icon's parent is hidden.
void ShowArmband(UIContainer& view, Hero hero, Ptr<UIHotImage> icon, Ptr<Node> behind, Ptr<Node> over,
                 DisposableGroup& effects);
void PlayArmbandEffects(UIContainer& view, const HeroArmband& armband, Ptr<Node> behind, Ptr<Node> over,
                        DisposableGroup& effects);

Ptr<Sprite> GetHeroDefaultPhotoSpriteFull();
Ptr<Sprite> GetHeroDefaultPhotoSpriteSmall();
AssetBundleLocator GetHero3DModelURL(const std::string& icon3d);

void SetSpriteName(Ptr<Image> image, const std::string& name);

// What a card's style shows and hides, as flags of that card's parts. All other parts stay as they are.
struct PartSwitches {
    uint32_t Shown = 0, Hidden = 0;
};
void SwitchParts(const PartSwitches& switches, std::initializer_list<std::pair<uint32_t, Ptr<Node>>> nodesOfParts);

bool IsInGuide(Section_Index_Enum section);

}  // namespace HeroCardHelper
