/*
 * Runs the scene of a battle and reuses one set of containers for all of them. OnMade builds the
 * containers and the lists of units once; the steps of entering, leaving and returning then close
 * the curtain, clear or fill the data and hand over to BattleMapArrangement. GameType is copied
 * from the preparation data on entering and set to None at the end, while the preparation data may
 * already describe the next battle. Taps go to the arrangement, the skills and the open bubble.
 */
#include "battle/flow/RTSBattleLayer.h"

#include "app/audio/AudioSystem.h"
#include "battle/BattleMessages.h"
#include "battle/ForTheTutorial.h"
#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/ProjectileContainer.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/BattleGames.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/plug/RTSPlugAnimationContainer.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualEnemyEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/views/RTSBattleView.h"
#include "config/types/ArmyType.h"
#include "config/types/SkillClassType.h"
#include "effects/BuffComputationSystem.h"
#include "engine/reactive/MessageBroker.h"
#include "progression/tutorial/GuideSystem.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/loading/CloudAnimView.h"

using Game = EnumRTSGameType;

RTSBattleLayer::RTSBattleLayer(SceneObjectContext& context) : StandaloneSceneLayer(context, SceneType::RTSBattle) {}

// The containers are emptied between battles in this order.
void RTSBattleLayer::OnMade() {
    // The type to make is deduced from the member, so one call fills the member and registers the
    // same object with mContainers. A container that is made without this would miss the clearing
    // between battles.
    const auto add = [this]<class T>(Ref<T>& container) { container = mContainers.AddSubset(Make<T>()); };
    add(Projectiles);
    add(Particles);
    add(Skills);
    add(SkillDescriptions);
    add(Effects);
    add(UnitConfigs);
    add(Buffs);
    add(Materials);
    add(BattleMapArrangement);
    add(PassiveSkillAddition);
    add(CrazyRobotSkillAddition);
    add(TroopGridContainer);
    GroundInputEventRelative = Make<EventRelativeProperty>();
    // All containers are set by now and can be reached through the layer. The four subsets are
    // made only below, so they are still null while the containers are initialised.
    mContainers.OnInitialize(this, /*keep=*/true);

    // Each subset is attached to the layer's one entity manager, so units and places share a
    // single store and are cleared together in ClearEntities().
    const auto addSubsets = [this]<class T>(Subsets<T>& subsets) {
        subsets = Make<EntitySubsetsProperty<BindingPropertyEntity, T>>();
        subsets->AddToEntityManager(EntityMgr());
    };
    addSubsets(ActiveSubsets);
    addSubsets(VirtualHeroSubsets);
    addSubsets(VirtualEnemySubsets);
    addSubsets(GroundInputSubsets);
}

Ptr<RTSBattleLayer> RTSBattleLayer::Find() { return LayerFinderProperty<RTSBattleLayer>::TryFindLayer(); }
Ptr<RoutineObjectProperty> RTSBattleLayer::GetRoutine() const { return SceneContext.Routine; }
// Refers to the arrangement's own data, not to a copy. It can be used only after OnMade() has made
// the arrangement.
BattleMapPreparationData& RTSBattleLayer::PreparationData() const { return *BattleMapArrangement->PreparationData; }

// An army type without a row gets 0 for both bonuses.
std::map<SkillAddType, float> RTSBattleLayer::GetBuffByArmyType(ArmyType armyType) {
    constexpr struct {
        ArmyType army;
        AttributeType attribute;
        SkillAddType bonus;
    } rows[] = {
        // helicopters (ARM_ARCHER) get more damage, all others more health
        {ArmyType::ARM_INFANTRY, AttributeType::RTS_INFANTRY_HP_UP, SkillAddType::Type_RTS_Hp_Add},
        {ArmyType::ARM_CAVALRY, AttributeType::RTS_CAVALRY_HP_UP, SkillAddType::Type_RTS_Hp_Add},
        {ArmyType::ARM_ARCHER, AttributeType::RTS_ARCHER_DAMAGE_UP, SkillAddType::Type_RTS_Attack_Add},
        {ArmyType::ARM_BATTERING, AttributeType::RTS_CAT_HP_UP, SkillAddType::Type_RTS_Hp_Add},
    };
    constexpr float percent = 100;
    std::map<SkillAddType, float> buffs{{SkillAddType::Type_RTS_Attack_Add, 0}, {SkillAddType::Type_RTS_Hp_Add, 0}};
    // The attribute is applied to 100 and the 100 is taken off again, which leaves the bonus in
    // percent: if research turns 100 into 115, the result is 15.
    for (const auto& row : rows)
        if (row.army == armyType)
            buffs[row.bonus] = Systems().BuffComputation()->GetAttributeValue(row.attribute, percent) - percent;
    return buffs;
}

// ---- emptying it ----

void RTSBattleLayer::ClearEntities() {
    const auto entities = EntityMgr().Container.Array();
    // Entities are cleared one at a time, each under its own Guard, before the manager drops them.
    for (const Ref<BindingPropertyEntity>& entity : *entities)
        Guard("clearing who stood in a battle", [&] { entity->Clear(); });
    EntityMgr().ClearOnExiting();
}

void RTSBattleLayer::ClearContainer() {
    // Reset only here. OnPreReturn() doesn't call this method, so the room index survives when he
    // begins a battle from within another.
    PreparationData().PveRoomIndex = 0;
    mContainers.ClearOnExiting();
    BattleValue.Clear();
    ClearEntities();
    CloseBubble();
}

void RTSBattleLayer::CloseBubble() { ClimbTowerBubbleFactory::CloseBubble(*this); }

// First what is cleared after each battle, then what otherwise lasts from one battle to the next.
void RTSBattleLayer::OnLeave() {
    ClearContainer();
    mContainers.ClearOnLeave();
    EntityMgr().Clear();
    GroundInputEventRelative->Clear();
}

// ---- taps ----

void RTSBattleLayer::ListenToTouch(SingleTouchInputHandlerProperty& press) {
    press.OnNothingClick.AddListener({this, &RTSBattleLayer::OnEmptyClick});
    press.OnAnyClick.AddListener({this, &RTSBattleLayer::OnAnyClick});
    // Set before a tap is handled and reset after it, so handlers in between can read where it
    // was. It stays empty if the tap met no ground.
    press.OnAnyPreClick.AddListener({this, [this](Ground place) { ClickPostion = place; }});
    press.OnAnyPostClick.AddListener({this, [this](Ground) { ClickPostion.reset(); }});
    press.OnPostClick.AddListener({this, &RTSBattleLayer::OnPostClick});
}

void RTSBattleLayer::OnAnyClick(Ground place) {
    if (place) BattleMapArrangement->OnAnyClick.Invoke(*place);
}

void RTSBattleLayer::OnPostClick(Ground place) {
    if (place) Skills->OnPostClick(place);
}

// The bubble closes and the selection is dropped even if the tap met no ground; only the
// arrangement's event needs a place.
void RTSBattleLayer::OnEmptyClick(Ground place) {
    CloseBubble();
    if (place) BattleMapArrangement->OnEmptyClick.Invoke(*place);
    BattleMapArrangement->DropSelection();
    if (PreparationData().GameType == Game::RTS_Editor)
        MessageBroker::Publish(EditorRTSMessage{EnumEditorMessage::Map_Empty_Click});
    if (PlaysByItself()) MessageBroker::Publish(RTSPlugMessage_AttackBubbleOpen());
}

// ---- entering from another scene ----

bool RTSBattleLayer::IsEnteredAgain() const {
    // True if either the current battle or the prepared one is the show. Both are asked because
    // GameType and the preparation data can differ while he changes battles.
    return RTSPlug::Switch() && (PlaysByItself() || PreparationData().GameType == Game::RTS_PLUG_Animation);
}

void RTSBattleLayer::AfterLogin(SceneType) {
    SceneContext.Layer<UIViewLayer>()->RegisterMainUIActionBar<RTSBattleView>(MainUIActionBarType::RTSBattleView);
    BattleMapArrangement->OnInitialize();
}

namespace {

Wait::Seconds CloseCurtain(EnumCloudView kind) { return {UIManager::ShowEnterTransactionCloudAnim(nullptr, kind)}; }

}  // namespace

Routine RTSBattleLayer::OnPreEnter(SceneType, SceneType) {
    // Must come first: PlaysByItself() and the choice of music in OnEntering() rely on it.
    GameType = PreparationData().GameType;
    co_await CloseCurtain(GameType == Game::RTS_HARD_STRIKE_BACK ? EnumCloudView::EnterRTS
                                                                 : EnumCloudView::MetalWarHead);
    // The curtain is closed by now, so he doesn't see the ground being built.
    BattleMapArrangement->OnInitialize();
    co_await BattleMapArrangement->OnPreEnterBattleMap();
}

Routine RTSBattleLayer::OnEntering(SceneType, SceneType) {
    std::string music = BattleGames::Of(PreparationData().GameType).music;
    // The show overrides the music of its table row, which would be the default "bgm_battle".
    if (PlaysByItself())  // "green_back" is for a section of the tutorial that is switched off
        music = Systems().Guide()->IsInGuideProcess(Section_Index_Enum::Section_Newer_Plug) ? "green_back" : "m_city";
    if (Ptr<AudioSystem> audio = Systems().Audio()) audio->PlayBgm(music);
    co_await BattleMapArrangement->OnEnteringBattleMap();
}

Routine RTSBattleLayer::OnPostEnter(SceneType, SceneType) {
    TroopGridContainer->StartUpdate();
    // Starts the opening of the curtain and returns its length. The map's last step begins
    // meanwhile, and the final wait uses that length.
    const float opening = UIManager::PlayExitTransactionAnimWithAutoClose();
    co_await BattleMapArrangement->OnPostEnterBattleMap();
    ShowHudOnly();
    co_await Wait::Seconds{opening};
}

// Hides the views of other scenes under the battle's own view.
void RTSBattleLayer::ShowHudOnly() { UIManager::ReorderCanvas(ViewLayer::Hud); }

// ---- leaving ----

Routine RTSBattleLayer::OnExiting(SceneType) {
    co_await CloseCurtain(PreparationData().GameType == Game::RTS_HARD_STRIKE_BACK ? EnumCloudView::ExitRTS
                                                                                   : EnumCloudView::MetalWarHead);
    // The lent hero goes while the containers still hold the battle's data, which the next line
    // empties.
    BattleMapArrangement->RemoveFirstTryHero();
    ClearContainer();
}

Routine RTSBattleLayer::OnPostExit(SceneType) {
    // Effects and voices are stopped here; the background layer isn't in the list.
    if (Ptr<AudioSystem> audio = Systems().Audio())
        for (AudioTemplateType type :
             {AudioTemplateType::Effect2D, AudioTemplateType::Effect3D, AudioTemplateType::Dub2D})
            audio->StopAudio(type);
    if (Ptr<UIViewLayer> views = SceneContext.Layer<UIViewLayer>(); views != nullptr)
        views->Inputfilter().PressInputProperty->RegisterRTSManageTouchable(nullptr);
    // From here PlaysByItself() is false until the next OnPreEnter().
    PreGameType = std::exchange(GameType, Game::None);
    return {};
}

// Never called at present: there is no floating scene.
Routine RTSBattleLayer::OnOpenFloating() {
    ClearContainer();
    return {};
}

// ---- beginning the next battle from this one: the units that are prepared for it stay ----

Routine RTSBattleLayer::OnPreReturn(SceneType) {
    RTSPlugAnimationContainer::StopAnimation();  // else its next defenders could join those of his battle
    // Does the work of ClearContainer() in another order and with two exceptions: UnitConfigs and
    // Buffs are spared, and so is the room index. A new container that is filled during
    // preparation must be added to the list below, or its data would be lost here.
    ClearEntities();
    mContainers.ClearOnExitingWithoutSubsets(RefList<ISubsetInterface>{UnitConfigs, Buffs});
    BattleValue.Clear();
    CloseBubble();
    co_await CloseCurtain(EnumCloudView::MetalWarHead);
}

Routine RTSBattleLayer::OnReturning(SceneType) {
    // The same two steps as in OnPreEnter(), but GameType isn't updated and still names the old
    // battle.
    BattleMapArrangement->OnInitialize();
    co_await BattleMapArrangement->OnPreEnterBattleMap();
    // The end of a fight has silenced its music, while that of scouting goes on.
    Ptr<AudioManager> sounds = AudioManager::Instance();
    // Starts music only if none is playing, so that a running tune doesn't begin anew.
    if (sounds && sounds->GetPlayingAudioCountByAudioLayerType(AudioLayerType::Background) == 0)
        Systems().Audio()->PlayBgm(BattleGames::Of(PreparationData().GameType).music);
    co_await BattleMapArrangement->OnEnteringBattleMap();
}

Routine RTSBattleLayer::OnPostReturn(SceneType) {
    TroopGridContainer->StartUpdate();
    UIManager::PlayExitTransactionAnimWithAutoClose();
    co_await BattleMapArrangement->OnPostEnterBattleMap();
    ShowHudOnly();
    // Going from the show (14) to his own fight there (15) leaves PreGameType 14, GameType None
    // and 15 in the preparation data.
    PreGameType = std::exchange(GameType, Game::None);
}
