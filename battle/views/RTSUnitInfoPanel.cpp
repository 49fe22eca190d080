// The panel over a tapped unit (UnitViews.h).

#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/combat/RTSCfgFile.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/UnitData.h"
#include "battle/views/UnitViews.h"
#include "engine/time/Timer.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/Agent.h"
#include "scene/properties/AssetBundleProperty.h"
#include "ui/ViewParts.h"

// The range circles on the ground around the unit.
struct RTSUnitInfoPanel::Range {
    const Ref<AssetBundleRenderProperty> Render = Make<AssetBundleRenderProperty>("AttackRangeLoader");
    const Ref<AssetBundleProperty<Material>> Green = Make<AssetBundleProperty<Material>>("BodyRangeGreen"),
                                             Red = Make<AssetBundleProperty<Material>>("BodyRangeRed");
    // Part of the picture that Render loads, so it must be dropped whenever that is loaded anew.
    Ref<WorldRenderer> Body;  // only while he arranges his own buildings
};

RTSUnitInfoPanel::RTSUnitInfoPanel() : mRange(std::make_unique<Range>()) {}
RTSUnitInfoPanel::~RTSUnitInfoPanel() = default;

void RTSUnitInfoPanel::OnBind(Binder& node) {
    node("m_sprBg/m_lblName", mName)("m_sprBg/m_lblBlood", mHealth)("m_sprBg/m_lblAttack", mAttack);
}

void RTSUnitInfoPanel::OnDestroy() {
    UIItem::OnDestroy();
    // The circles hang under the scene's entities, not under this panel, so they have to be
    // destroyed separately.
    mRange->Render->DestroyTarget();
}

void RTSUnitInfoPanel::Open(Ptr<Node> follow, Ptr<Node> entity, Ptr<UnitData> data) {
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    if (!battle || !data || !entity) return;
    // The panel hangs on one node, follow, while the circles take their position from the other,
    // entity.
    if (const Ref<RTSUnitInfoPanel> panel = ClimbTowerBubbleFactory::AcquireBubble<RTSUnitInfoPanel>(*battle, follow))
        panel->Launch(data, entity);
}

void RTSUnitInfoPanel::Launch(Ptr<UnitData> data, Ptr<Node> entity) {
    mEntity = entity;
    // Without a config only the level is shown, as in "Lv3 ".
    mName->SetText(
        Format("Lv{0} {1}", data->UnitLevel,
               data->UnitCfg ? Lang::GetString("unit_name_" + data->UnitCfg->display.displayId) : std::string()));
    mHealth->SetText(Format("{0}：{1:F0}", Lang::GetString("heroStar_blood"), data->UnitHp.MaxValue()));
    const float damage = data->GetUnitDPS();
    // A unit that does no damage gets no attack line.
    mAttack->SetActive(damage > 0);
    mAttack->SetText(Format("{0}：{1}", Lang::GetString("heroStar_attack"), damage));
    LoadRange(*data);
    // Ends the frame timer of an earlier launch; otherwise a panel that is launched again would
    // sync twice per frame. The direct call below puts the circles in place without waiting for
    // the timer.
    ClearDisposable();
    SyncAttackRange();
    Timer::EveryFrame({this, &RTSUnitInfoPanel::SyncAttackRange}).AddTo(Disposables());
}

namespace {

// Returns null if the prefab has no such part, so check the result before using it.
Ptr<Node> ScalePart(Ptr<Node> range, const char* part, float size) {
    Ptr<Node> node = range->FindDeep(part);
    if (node) node->SetLocalScale({size, size, 1});
    return node;
}

void ShowWeaponRange(Ptr<Node> range, const UnitData& data) {
    // OLD_SCALE makes up for the smaller drawing: a minRange of 9 gets the same scale as a
    // maxRange of 32. The f keeps the fraction, as 32 / 9 in integers would be 3.
    constexpr float RANGE_SPRITE_FACTOR = 2 * RTSCfgRatio::RANGERATIO,
                    OLD_SCALE = 32 / 9.0f;  // the inner ring is drawn smaller
    if (!data.UnitWeapon) return;
    ScalePart(range, "MaxRange", RANGE_SPRITE_FACTOR * static_cast<float>(data.UnitWeapon->maxRange));
    ScalePart(range, "MinRange", RANGE_SPRITE_FACTOR * static_cast<float>(data.UnitWeapon->minRange) * OLD_SCALE);
}

}  // namespace

void RTSUnitInfoPanel::LoadRange(const UnitData& data) {
    static const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("RTSAttackRange/Prefab/RTSAttackRange"),
                                    materials = AssetBundleLocator::Create("rtsattackrange/res.assetbundle");
    // Cleared before the reload and set again only at the end, so after an early return
    // SyncAttackRange finds null and leaves the materials alone.
    mRange->Body = nullptr;
    mRange->Red->ReloadSelfManagedAsset(EnumLoaderType::Scene, materials, "bodyrange_red");
    mRange->Green->ReloadSelfManagedAsset(EnumLoaderType::Scene, materials, "bodyrange_blue");  // the material is green
    // If the picture can't be loaded, the panel still shows its texts, just without circles.
    if (!mRange->Render->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, "RTSAttackRange")) return;
    mRange->Render->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/false);
    Ptr<Node> range = mRange->Render->Target();
    range->SetName("UnitAttackRange");
    ShowWeaponRange(range, data);
    // The editor doesn't open this panel yet.
    const EnumRTSClimbAttack_Type mode = RTSBattleLayer::Find()->PreparationData().ClimbAttackType;
    // The weapon's rings are set by now, whatever the mode. The body circle needs the config as
    // well, since its radius comes from there.
    if ((mode != EnumRTSClimbAttack_Type::Manage && mode != EnumRTSClimbAttack_Type::Editor) || !data.UnitCfg) return;
    // Its picture is made for the bare number, without a factor.
    if (Ptr<Node> body = ScalePart(range, "BodyRange", static_cast<float>(data.UnitCfg->radius))) {
        body->SetActive(true);
        mRange->Body = body->GetBelow<WorldRenderer>();
    }
}

// Runs every frame, so the circles follow a unit that moves, and the body circle changes its
// colour as soon as ManagerAvailable does. Without an entity they stay where they were last.
void RTSUnitInfoPanel::SyncAttackRange() {
    if (mEntity) mRange->Render->SetPosition(mEntity->Position());
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    if (mRange->Body && battle)
        mRange->Body->SetSharedMaterial(
            (battle->PreparationData().ManagerAvailable ? mRange->Green : mRange->Red)->Target());
}
