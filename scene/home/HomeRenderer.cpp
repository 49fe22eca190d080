#include "scene/home/HomeRenderer.h"

#include "app/localization/Lang.h"
#include "city/buildings/BuildingType.h"
#include "config/BuildingTables.h"
#include "engine/anim/Animator.h"
#include "engine/world/PlainShape.h"
#include "net/NetworkHelper.h"

void HomeRenderer::SetRoot(Ptr<Node> root) {
    Destroy(std::exchange(placeholder, nullptr));
    ForgetNodes();
    Root = root;
    Root->SetParent(Parent);
    HBInfo = Root->GetBelow<HomeBuildingInfo>(true);
    Body = Root->Find("body");
    Head = Root->Find("attachments/head");
    Foot = Root->Find("attachments/foot");
    Level = Root->Find("attachments/level");
    Effect = Root->Find("attachments/effect");
    Center = Root->Find("attachments/center");
    for (const char* number : {"1", "2", "3"}) {
        Ptr<Node> node = Root->Find(std::string("attachments/Effect_") + number);
        if (!node.WasSet()) node = Root->Find(std::string("attachments/Effcet_") + number);  // so in older templates
        if (node.WasSet()) CustomEffects.push_back(node);
    }
}

void HomeRenderer::SetPlaceholder(const std::string& name) {
    ForgetNodes();
    placeholder = Node::Create("placeholder_" + name, Parent);
    Root = Body = Head = Foot = Level = Effect = Center = placeholder;
}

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
        Log::Error("{0} 资源加载失败", assetName);
        return false;
    }
    SetRoot(object->Target());
    onLoadOK();
    return true;
}

void HomeTemplateRenderer::DestroyRenderer() {
    HomeRenderer::DestroyRenderer();
    object->DestroyTarget();
}

// ---- built ones ----

bool HomeNormalBuildingRenderer::CreateRenderer(Callback<> whenLoaded) {
    if (param.BuildingType == EnumBuildingType::_None) {
        Log::Error("没有传递建筑id，无法创建建筑");
        return false;
    }
    onLoadOK = std::move(whenLoaded);
    look = Look::Untouched;
    AssetBundleGameObjectProperty::Placeholder inTheMeantime;
    if (param.HasDefault())
        inTheMeantime = {
            param.DefaultLocator, param.DefaultAssetName, {this, &HomeNormalBuildingRenderer::OnDefaultShown}};
    int32_t result = model->ReAsyncloadSelfAsset(EnumLoaderType::Scene, Parent, param.Locator, param.AssetName,
                                                 {this, &HomeNormalBuildingRenderer::OnModelLoaded}, inTheMeantime);
    if (result == Downloading && !Root) SetPlaceholder(param.AssetName);
    return result > 0;
}

void HomeNormalBuildingRenderer::OnDefaultShown(Ptr<Node> object) {
    SetRoot(object);
    onLoadOK();
}

void HomeNormalBuildingRenderer::OnModelLoaded(Ptr<Node> object) {
    if (object.WasSet()) return Show(object);
    Log::Error("建筑[ {0} ]资源加载失败", static_cast<int32_t>(param.BuildingType));
    NetworkHelper::HTTP_SendSimpleLog("LoadGoNull", param.AssetName);
    model->ReAsyncloadSelfAsset(EnumLoaderType::Scene, Parent,
                                AssetBundleLocator::Create("home/prefab/unknownbuilding.assetbundle"),
                                "UnknownBuilding", {this, &HomeNormalBuildingRenderer::OnUnknownLoaded});
}

void HomeNormalBuildingRenderer::OnUnknownLoaded(Ptr<Node> object) {
    if (object.WasSet()) Show(object);
}

void HomeNormalBuildingRenderer::Show(Ptr<Node> object) {
    SetRoot(object);
    if (Ptr<PlainShape> plain = object->GetBelow<PlainShape>(true); plain.WasSet() && plain->Label.empty())
        if (auto line = BuildingConfig::GetDataById(static_cast<int32_t>(param.BuildingType)); line.WasSet())
            plain->Label = Lang::GetString(line->Name);
    StartAnimations();
    RefreshFlicker();
    std::exchange(onLoadOK, nullptr)();
}

void HomeNormalBuildingRenderer::StartAnimations() {
    Ptr<Animator> animator = Root->GetBelow<Animator>(true);
    if (!animator) return;
    if (param.BuildingType == EnumBuildingType::AirPlane) animator->Play("fly");
    if (param.AnimatorController.empty()) return;
    auto controller = AssetBundleLoader::LoadAssetAsDisposable<AnimatorController>(EnumLoaderType::Scene, param.Locator,
                                                                                   param.AnimatorController);
    if (controller.LoomEngineAsset()) animator->SetController(controller.LoomEngineAsset());
}

bool HomeNormalBuildingRenderer::PlayFlicker() {
    if (look == Look::Flickers) return true;
    look = Look::Flickers;
    if (Body && (!answer || !answer->IsActive())) {
        answer = Tween::Scale(Body, Body->LocalScale() * 1.08f, 0.12);
        answer->SetLoops(2, true);
    }
    return RefreshFlicker();
}

void HomeNormalBuildingRenderer::StopFlicker() {
    if (look == Look::Restored) return;
    look = Look::Restored;
    RefreshFlicker();
}

bool HomeNormalBuildingRenderer::RefreshFlicker() {
    if (look == Look::Untouched) return true;
    if (!Body || Body->GetAllBelow<WorldRenderer>().empty()) return false;
    AssetBundleProperty<Material>& holder = look == Look::Flickers ? *flickerMaterial : *defaultMaterial;
    if (holder.Target()) {
        ReplaceMaterial(holder.Target());
        return true;
    }
    std::string name = LowerAscii(param.AssetName) + (look == Look::Flickers ? "_flicker" : "_default");
    return holder.ReAsyncloadIndependentAsset(EnumLoaderType::Scene, param.Locator, name,
                                              {this, &HomeNormalBuildingRenderer::ReplaceMaterial}) > 0;
}

void HomeNormalBuildingRenderer::ReplaceMaterial(Ptr<Material> material) {
    if (!material || !Body || look == Look::Untouched) return;
    for (const Ref<WorldRenderer>& renderer : Body->GetAllBelow<WorldRenderer>()) {
        Ptr<Material> shown = renderer->SharedMaterial();
        if (!shown) continue;
        bool replaces = look == Look::Flickers ? shown->Shader() == "_Self/Building/3d_AlphaBlend"
                                               : shown->Shader().find("Flicker") != std::string::npos;
        if (replaces) renderer->SetSharedMaterial(material);
    }
}

void HomeNormalBuildingRenderer::DestroyRenderer() {
    HomeRenderer::DestroyRenderer();
    model->DestroyTarget();
    defaultMaterial->DestroyTarget();
    flickerMaterial->DestroyTarget();
    onLoadOK = nullptr;
    look = Look::Untouched;
}
