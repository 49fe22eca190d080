/*
 * Fills the registries through which content refers to code: components first, then assets, then
 * the names of the layers. One call runs straight through and keeps no state here; between the
 * components and the assets it lets the tower defence add its own types. The includes come from
 * nearly every part of the game because an entry needs its class declared, so a new entry often
 * brings a header along. Layers go by position in their table, which makes their numbers part of
 * what content relies on.
 */
#include "app/ContentTypes.h"

#include "app/audio/AudioManager.h"
#include "app/audio/UIPlayAudio.h"
#include "app/display/UI3DHeroDirector.h"
#include "assets/sprites/SpriteCollection.h"
#include "battle/combat/RTSCfgFile.h"
#include "engine/object/Stage.h"
#include "foundation/toolkit/LightmapDataController.h"
#include "foundation/toolkit/MaterialController.h"
#include "foundation/toolkit/ProjectedShadows.h"
#include "foundation/toolkit/SceneParts.h"
#include "foundation/toolkit/SkinnedMeshCombiner.h"
#include "foundation/toolkit/WeaponTrail.h"
#include "foundation/toolkit/motion/IKHandling.h"
#include "foundation/toolkit/motion/PlayerFallQteController.h"
#include "foundation/toolkit/motion/SceneMovers.h"
#include "foundation/toolkit/motion/TransformRecords.h"
#include "foundation/utils/behaviours/ChangeColor.h"
#include "foundation/utils/behaviours/RTSAnimatorController.h"
#include "foundation/utils/behaviours/SceneBehaviours.h"
#include "foundation/utils/ui/AdvancedButton.h"
#include "progression/purchases/views/GoldCoinExplodeAnimation.h"
#include "progression/tutorial/story/StoryActors.h"
#include "progression/tutorial/story/StoryMgr.h"
#include "scene/effects/EffectPlayer.h"
#include "scene/properties/InputIgnorProperty.h"
#include "scene/properties/looks/MarchLineProperty.h"
#include "scene/renderconfigs/AssetBundleIndex.h"
#include "scene/renderconfigs/RenderConfigs.h"
#include "scene/scripts/PathAnimation.h"
#include "scene/scripts/SceneScripts.h"
#include "towerdefence/game/entry/Main.h"
#include "ui/animations/AnimatedParts.h"
#include "ui/animations/ResourceCollectionEffect.h"
#include "ui/bars/ActionBarViewsLayer.h"
#include "ui/behaviours/DisplayParts.h"
#include "ui/behaviours/DragAreas.h"
#include "ui/controls/BackKeyButton.h"
#include "ui/controls/ChildLayouts.h"
#include "ui/controls/CustomControls.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/PrefabContent.h"
#include "ui/controls/ProgressBars.h"
#include "ui/controls/input/Dropdown.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/controls/input/UIInputField.h"
#include "ui/effects/CanvasRenderers.h"
#include "ui/effects/MeshEffects.h"
#include "ui/effects/PackedImages.h"
#include "ui/examples/ExampleViews.h"
#include "ui/lists/CenterOnChildTableView.h"
#include "ui/lists/GridTableView.h"
#include "ui/lists/LoopScrollerView.h"
#include "ui/lists/NestedScroll.h"
#include "ui/lists/RowsFitter.h"
#include "ui/lists/TableView.h"
#include "ui/lists/UICenterTableViewCtrl.h"
#include "ui/lists/VirtualScrollRect.h"
#include "ui/loading/AfterReplies.h"
#include "ui/loading/PageWaiting.h"
#include "ui/richtext/RichInputField.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/ButtonParts.h"
#include "ui/style/StyledToggleButton.h"
#include "worldmap/tilemap/TileMapController.h"
#include "worldmap/tiles/MoveAnimComponent.h"

// Has to run before content is read, since the types that a template names are looked up in what
// is registered here.
void AddContentTypes() {
    // An entry must be spelled as its class is declared, however odd: EnchancedButton,
    // ObjectSacler and IgnorInputObject can't be changed here alone. Templates name components
    // too, so renaming a class means going through the content as well as the code. The same
    // search is needed before an entry is removed, as the C++ sources don't show what a template
    // uses.
    ComponentTypes::Add({
        COMPONENT(SpriteCollection),
        COMPONENT(AdvancedImage),
        COMPONENT(UGUIImagePlus),
        COMPONENT(MeshImage),
        COMPONENT(StyledText),
        COMPONENT(StyledButton),
        COMPONENT(StyledToggleButton),
        COMPONENT(StyledTabView),
        COMPONENT(StyledOutline),
        COMPONENT(UIRichText),
        COMPONENT(SafeBound),
        COMPONENT(RichInputField),
        COMPONENT(UIInputField),
        COMPONENT(EnchancedButton),
        COMPONENT(ButtonAudioOverride),
        COMPONENT(UIHotImage),
        COMPONENT(UIPlayerHead),
        COMPONENT(UIBusyIndicator),
        COMPONENT(UIRedPointDigital),
        COMPONENT(IconNumberButton),
        COMPONENT(TwoIconNumberButton),
        COMPONENT(DiscountIconNumberButton),
        COMPONENT(CommonProgressBar),
        COMPONENT(UIProgressBar),
        COMPONENT(UICustomControlHolder),
        COMPONENT(Dropdown),
        COMPONENT(UIDropDown),
        COMPONENT(FillingGrid),
        COMPONENT(SimpleLayout),
        COMPONENT(QuarterCircleLayout),
        COMPONENT(HorizontalAverageLayout),
        COMPONENT(NoDrawcallRect),
        COMPONENT(KnownAtOnce),
        COMPONENT(AfterReplies),
        COMPONENT(BackKeyButton),
        COMPONENT(UGUIEventPointer),
        COMPONENT(UGUIEventDrag),
        COMPONENT(UGUIEventLongPress),
        COMPONENT(AdvancedButton),
        COMPONENT(UIEventPointer),
        COMPONENT(ChangeColor),
        COMPONENT(RTSAnimatorController),
        COMPONENT(IgnorInputObject),
        COMPONENT(StoryMgr),
        COMPONENT(SoldierActor),
        COMPONENT(BulletActor),
        COMPONENT(CameraFollowComponent),
        COMPONENT(EntityTriggerHolder),
        COMPONENT(LogicObjectBindingComponent),
        COMPONENT(LoadSkyBox),
        COMPONENT(AudioManager),
        COMPONENT(Audio),
        COMPONENT(SoundConfigContainer),
        COMPONENT(UIPlayAudio),
        COMPONENT(UI3DHeroDirector),
        COMPONENT(HomeBuildingInfo),
        COMPONENT(TileMapController),
        COMPONENT(MoveAnimComponent),
        COMPONENT(RTSConfigContainer),
        COMPONENT(EffectPlayer),
        COMPONENT(PathAnimation),
        COMPONENT(PathAnimationV2),
        COMPONENT(SoldierWeaponInfo),
        COMPONENT(DirectionalTextureParticleControllerComponent),
        COMPONENT(SceneObserver),
        COMPONENT(SceneTrigger),
        COMPONENT(CaveEntrance),
        COMPONENT(CameraShaker),
        COMPONENT(PlayerFallQteController),
        COMPONENT(ObjectMover),
        COMPONENT(ObjectSacler),
        COMPONENT(LookAtCamera),
        COMPONENT(WeaponTrail),
        COMPONENT(ShadowGenerator),
        COMPONENT(ShadowContainer),
        COMPONENT(MaterialController),
        COMPONENT(LightmapDataController),
        COMPONENT(GeneratePolygonWalls),
        COMPONENT(PerformenceController),
        COMPONENT(TransformRecords),
        COMPONENT(MapGrids),
        COMPONENT(IKHandling),
        COMPONENT(AutoSkinnedMeshCombiner),
        COMPONENT(AssetBundleIndex),
        COMPONENT(TableView),
        COMPONENT(UIAnimatorScheduler),
        COMPONENT(ButtonStylesExample),
        COMPONENT(TextStylesExample),
        COMPONENT(GoldCoinExplodeAnimation),
        COMPONENT(NumTextAnimator),
        COMPONENT(ResourceCollectionEffect),
        COMPONENT(UITextOutline),
        COMPONENT(TextSpacing),
        COMPONENT(HorizontalGradient),
        COMPONENT(VerticalGradient),
        COMPONENT(GraphicColorSetter),
        COMPONENT(ShurikenCanvasRenderer),
        COMPONENT(MeshCanvasRenderer),
        COMPONENT(ScrollUVMeshCanvasRenderer),
        COMPONENT(MaskParticleHelper),
        COMPONENT(GridTableView),
        COMPONENT(RowsFitter),
        COMPONENT(CenterOnChildTableView),
        COMPONENT(UICenterTableViewCtrl),
        COMPONENT(NestTableView),
        COMPONENT(BehaviourScrollRect),
        COMPONENT(LockDirScrollRect),
        COMPONENT(VirtualScrollRect),
        COMPONENT(LoopScrollerView),
        COMPONENT(LoopScrollItem),
        COMPONENT(ClickAndDragAreMutuallyButton),
        COMPONENT(ShowtimeDragArea),
        COMPONENT(DragableObject),
        COMPONENT(CellSliderImage),
        COMPONENT(CCBPropertyDisplayer),
        COMPONENT(RepeatLine),
    });
    // Runs within the same call, so a caller of AddContentTypes needs no second call for the tower
    // defence.
    TD::AddContentTypes();
    // Assets have a registry apart from the components, so a new type has to go into the list of
    // its kind. Here they are mostly style and render configurations, and the rule about spelling
    // holds for them too.
    AssetTypes::Add({
        ASSET(UI3DHeroPlayableAsset, ""),
        ASSET(StyleConfigManager, ""),
        ASSET(TextStyleConfig, ""),
        ASSET(ButtonStyleConfig, ""),
        ASSET(CustomControlManager, ""),
        ASSET(EffectRenderConfig, ""),
        ASSET(EntityRenderConfig, ""),
        ASSET(HeroRenderConfig, ""),
        ASSET(WeaponRenderConfig, ""),
        ASSET(ArmorRenderConfig, ""),
    });
    // One place for each bit of a 32-bit mask: layer n is the bit 1 << n, so a camera that draws
    // UI and Blocker holds 32 + 128 = 160. If a name moved to another index, that number would
    // mean another layer without any error to show it, so indices in use have to stay.
    std::vector<std::string> layers(32);  // cameras in templates list theirs as the bits of a number
    // Nothing stands on "ground", "role" and "effect" today. The tower defence's models are on 8, by its number.
    layers[0] = "Default";
    layers[5] = "UI";
    layers[6] = "ground";
    layers[7] = "Blocker";
    // Index 8 gets no name although it is in use, so a new layer must not take it. Indices 1 to 4,
    // 12 to 26 and 28 to 31 have no name here either.
    layers[9] = "role";
    layers[10] = "effect";
    layers[11] = "NoShadow";
    // In a camera's mask this is 1 << 27 = 134217728.
    layers[27] = "DisplayCase";
    // Takes the table as a whole, so the names have to be set above this line. Places without a
    // name go along as empty strings, which keeps each index equal to the number of its layer.
    Layers::SetNames(layers);
}
