#include "scene/home/HomeRenderer.h"

#include "app/localization/Lang.h"
#include "config/general/BuildingTables.h"
#include "config/types/BuildingType.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/world/PlainShape.h"
#include "engine/world/WorldRenderer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "net/NetworkHelper.h"

// Drops the placeholder and the old references before it looks up the new ones, so no pointer to
// the previous model is left. A node that the template lacks stays null, and CustomEffects takes
// only those that were found, so its indices need not match the numbers in the names.
void HomeRenderer::SetRoot(Ptr<Node> root) {
    Destroy(std::exchange(placeholder, nullptr));
    ForgetNodes();
    Root = root;
    Root->SetParent(Parent);
    HBInfo = Root->GetBelow<HomeBuildingInfo>(/*inactiveToo=*/true);
    Body = Root->Find("body");
    Head = Root->Find("attachments/head");
    Foot = Root->Find("attachments/foot");
    Level = Root->Find("attachments/level");
    Effect = Root->Find("attachments/effect");
    Center = Root->Find("attachments/center");
    for (const char* number : {"1", "2", "3"}) {
        Ptr<Node> node = Root->Find(std::string("attachments/Effect_") + number);
        if (node == nullptr) node = Root->Find(std::string("attachments/Effcet_") + number);  // so in older templates
        if (node != nullptr) CustomEffects.push_back(node);
    }
}

// HBInfo stays null and CustomEffects empty here, as a bare node has neither.
void HomeRenderer::SetPlaceholder(const std::string& name) {
    ForgetNodes();
    placeholder = Node::Create("placeholder_" + name, Parent);
    Root = Body = Head = Foot = Level = Effect = Center = placeholder;
}

// Lets go of the references without destroying anything. The placeholder is destroyed by this
// class, loaded models by the property that loaded them.
void HomeRenderer::ForgetNodes() {
    Root = Body = Head = Foot = Level = Effect = Center = nullptr;
    HBInfo = nullptr;
    CustomEffects.clear();
}

void HomeRenderer::DestroyRenderer() {
    ForgetNodes();
    Destroy(std::exchange(placeholder, nullptr));
}

bool HomeTemplateRenderer::CreateRenderer(Callback<> onLoadOK) {
    AssetBundleLocator locator = AssetBundleLocator::CreateWithFix("home/prefab/" + assetName);
    if (!object->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) {
        Log::Error("{0} can't be loaded", assetName);
        return false;
    }
    SetRoot(object->Target());
    // The model is ready within this call, so the callback runs before the return. It may destroy
    // the renderer, hence no member is touched afterwards.
    onLoadOK();
    return true;
}

void HomeTemplateRenderer::DestroyRenderer() {
    HomeRenderer::DestroyRenderer();
    object->DestroyTarget();
}

// ---- built ones ----

namespace {

constexpr float tapScale = 1.08f;
constexpr double tapSeconds = 0.12;  // to grow, and again to shrink
constexpr const char* buildingShader = "_Self/Building/3d_AlphaBlend";

// A plain shape, which stands in for a model that nobody has drawn yet, shows the building's name.
void NamePlainShape(Node& object, EnumBuildingType type) {
    Ptr<PlainShape> plain = object.GetBelow<PlainShape>(/*inactiveToo=*/true);
    // A label that is already set wins. Without a line in the building table, the name of the enum
    // value is shown.
    if (plain == nullptr || !plain->Label.empty()) return;
    auto line = BuildingConfig::GetDataById(static_cast<int32_t>(type));
    plain->Label = line != nullptr ? Lang::GetString(line->Name) : EnumText(type);
}

}  // namespace

void BuildingRenderParam::SetModel(const ::AssetBundleLocator& locator, const std::string& assetName) {
    // Materials are looked up in the model's own bundle by lower-case name: "Farm" gives
    // "farm_default" and "farm_flicker".
    AssetBundleLocator = ResAssetBundleLocator = locator;
    AssetName = assetName;
    DefaultMaterialAssetName = LowerAscii(assetName) + "_default";
    FlickerMaterialAssetName = LowerAscii(assetName) + "_flicker";
}

AssetBundleLocator HomeNormalBuildingRenderer::UnknownBuilding() {
    return AssetBundleLocator::Create("home/prefab/unknownbuilding.assetbundle");
}

// True means that loading was begun, not that the model stands there. When it returns false, the
// callback hasn't been run.
bool HomeNormalBuildingRenderer::CreateRenderer(Callback<> whenLoaded) {
    if (param.BuildingType == EnumBuildingType::_None) {
        Log::Error("No building was named, so none is created");
        return false;
    }
    if (!AssetBundleLoader::IsSupportedAssetBundle(EnumLoaderType::Scene, param.AssetBundleLocator)) return false;
    onLoadOK = std::move(whenLoaded);
    if (AssetDownloader::NeedDownload(EnumLoaderType::Scene, param.AssetBundleLocator)) ShowDefault();
    // DestroyRenderer empties the callback, and that is how a destruction during ShowDefault is
    // noticed here.
    if (onLoadOK)  // a listener may have destroyed this
        model->ReAsyncloadSelfAsset(EnumLoaderType::Scene, Parent, param.AssetBundleLocator, param.AssetName,
                                    {this, &HomeNormalBuildingRenderer::OnModelLoaded});
    return true;
}

// Shows a stand-in while the building's model downloads.
void HomeNormalBuildingRenderer::ShowDefault() {
    if (!param.HasDefault()) return SetPlaceholder(param.AssetName);
    if (!standIn->ReloadSelfManagedAsset(EnumLoaderType::Scene, param.DefaultAssetBundleLocator,
                                         param.DefaultAssetName)) {
        Log::Error("The stand-in for {0} can't be loaded", EnumText(param.BuildingType));
        return SetPlaceholder(param.AssetName);
    }
    SetRoot(standIn->Target());
    onLoadOK();
}

void HomeNormalBuildingRenderer::OnModelLoaded(Ptr<Node> object) {
    if (object != nullptr) return Show(object);
    Log::Error("The building {0} can't be loaded", EnumText(param.BuildingType));
    if (standIn->Target()) {  // it stays, and was announced when it was shown
        onLoadOK = nullptr;
        return;
    }
    NetworkHelper::HTTP_SendSimpleLog("LoadGoNull", param.AssetName);
    int32_t answer = model->ReAsyncloadSelfAsset(EnumLoaderType::Scene, Parent, UnknownBuilding(), "UnknownBuilding",
                                                 {this, &HomeNormalBuildingRenderer::OnUnknownLoaded});
    if (answer == UnknownBundle)
        CriticalEvent::Trace(
            CriticalEventType::Debug,
            "DoLoadBuildingGO go is null and Unknown building GO is null too, required ab=" + param.AssetName);
}

void HomeNormalBuildingRenderer::OnUnknownLoaded(Ptr<Node> object) {
    // If this fails as well, nothing further is tried.
    if (object != nullptr) Show(object);
}

void HomeNormalBuildingRenderer::Show(Ptr<Node> object) {
    SetRoot(object);
    standIn->DestroyTarget();
    NamePlainShape(*object, param.BuildingType);
    if (param.BuildingType == EnumBuildingType::AirPlane)
        if (Ptr<Animator> animator = Root->GetBelow<Animator>(/*inactiveToo=*/true)) animator->Play("fly");
    if (param.BuildingType == EnumBuildingType::RTS_CLIMB)
        nextFrame = Timer::NextFrame({this, &HomeNormalBuildingRenderer::LoadAnimatorController});
    // A building selected while it was still loading gets its look now.
    ApplyLook();
    // Taken out of the member before it runs, so the listener can destroy this renderer or start
    // it again without its new callback being wiped. Nothing may follow this line.
    std::exchange(onLoadOK, nullptr)();
}

void HomeNormalBuildingRenderer::LoadAnimatorController() {
    // Runs a frame after Show, when the root may already be gone.
    Ptr<Animator> animator = Root ? Root->GetBelow<Animator>(/*inactiveToo=*/true) : nullptr;
    auto controller = AssetBundleLoader::LoadAssetAsDisposable<AnimatorController>(
        EnumLoaderType::Scene, param.RuntimeAnimatorControllerABN, param.RuntimeAnimatorControllerAN);
    if (animator != nullptr && controller.LoomEngineAsset()) animator->SetController(controller.LoomEngineAsset());
    // The handle is kept for as long as the animator needs the controller. The previous one is
    // replaced only after the new one is in use.
    animatorController = std::move(controller);
}

bool HomeNormalBuildingRenderer::PlayFlicker() {
    if (look == Look::Flickers) return true;
    // Noted before the body is checked, so a model that arrives later still takes on the look.
    look = Look::Flickers;
    // The target is worked out from the current scale, so a second tween during the first would
    // grow from an enlarged size, up to 1.08 * 1.08 = 1.17. One run grows for 0.12 seconds and
    // shrinks for 0.12.
    if (Body && (!growth || !growth->IsActive())) {
        growth = Tween::Scale(Body, Body->LocalScale() * tapScale, tapSeconds);
        growth->SetLoops(2, /*yoyo=*/true);
    }
    return ApplyLook();
}

void HomeNormalBuildingRenderer::StopFlicker() {
    if (look == Look::Restored) return;
    look = Look::Restored;
    ApplyLook();
}

bool HomeNormalBuildingRenderer::ApplyLook() {
    // A building that was never selected keeps the materials it came with, and that counts as
    // success.
    if (look == Look::Untouched) return true;
    if (!Body || Body->GetAllBelow<WorldRenderer>().empty()) return false;
    return look == Look::Flickers ? ShowMaterial(*flickerMaterial, param.FlickerMaterialAssetName)
                                  : ShowMaterial(*defaultMaterial, param.DefaultMaterialAssetName);
}

// False if there is no such material.
bool HomeNormalBuildingRenderer::ShowMaterial(AssetBundleProperty<Material>& material, const std::string& assetName) {
    // A material loaded earlier is put on at once. Otherwise ReplaceMaterial runs when the load is
    // done, and a positive answer only says that it has begun.
    if (material.Target()) {
        ReplaceMaterial(material.Target());
        return true;
    }
    return material.ReAsyncloadIndependentAsset(EnumLoaderType::Scene, param.ResAssetBundleLocator, assetName,
                                                {this, &HomeNormalBuildingRenderer::ReplaceMaterial}) > 0;
}

void HomeNormalBuildingRenderer::ReplaceMaterial(Ptr<Material> material) {
    // A material can arrive after DestroyRenderer, which resets the look and the body; it is
    // dropped then.
    if (!material || !Body || look == Look::Untouched) return;
    // Only the building's own picture changes, not what is drawn with other shaders.
    for (const Ref<WorldRenderer>& renderer : Body->GetAllBelow<WorldRenderer>()) {
        Ptr<Material> sharedMaterial = renderer->SharedMaterial();
        if (!sharedMaterial) continue;
        const std::string& shader = sharedMaterial->Shader();
        // Chosen by the shader a renderer has now: selecting replaces the building shader,
        // restoring replaces what has "Flicker" in its shader's name. A model still in its
        // building shader is therefore left alone when the look is restored.
        const bool replaces =
            look == Look::Flickers ? shader == buildingShader : shader.find("Flicker") != std::string::npos;
        if (replaces) renderer->SetSharedMaterial(material);
    }
}

// The references go before the models they point into. The emptied callback and the untouched look
// tell loads still under way that there is nothing left to do for them.
void HomeNormalBuildingRenderer::DestroyRenderer() {
    HomeRenderer::DestroyRenderer();
    model->DestroyTarget();
    standIn->DestroyTarget();
    nextFrame = animatorController = {};
    defaultMaterial->DestroyTarget();
    flickerMaterial->DestroyTarget();
    onLoadOK = nullptr;
    look = Look::Untouched;
}
