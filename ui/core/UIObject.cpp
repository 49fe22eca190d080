#include "ui/core/UIObject.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "assets/content/AssetDownloader.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"
#include "engine/text/Utf.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "foundation/utils/time/TimeHelper.h"
#include "foundation/utils/ui/PointerEvents.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/core/UIButton.h"
#include "ui/style/StyledButton.h"

// ---- life ----

const std::string& UIObject::Name() const {
    if (name.empty()) name = TypeName(typeid(*this));
    return name;
}

const std::string& UIObject::AssetPath() {
    if (assetPath.empty())
        assetPath = AssetBundleLoader::GetStorage(EnumLoaderType::Ui)
                        ->GetAssetBundleNameByTemplate(LowerAscii(TypeName(typeid(*this))));
    return assetPath;
}

void UIObject::SetRoot(Ptr<Node> node) {
    root = node;
    if (root) root->MakeRect();
}

bool UIObject::Initialize() {
    OnInitializeAsset();
    if (!root) {
        Log::Error("{0} has no template", Name());
        GetCounter()->SetDestroyed();  // it never lives
        return false;
    }
    initialized = true;
    OnInitialize();
    return initialized;
}

void UIObject::OnInitializeAsset() {
    if (!root && !AssetPath().empty()) SetRoot(InstantiateAutoDisposeAsset(AssetBundleLocator::Create(assetPath)));
    if (!root) return;
    Binder binder(*this, root);
    OnBind(binder);
}

void UIObject::OnInitialize() {
    OnInitGuideObjIdentify();
    MakeBoundButtons();
    OnInitializeComponent();
    SetActive(root->IsActive());
}

void UIObject::Show() {
    if (!initialized || visible) return;
    OnShow();
    root->SetActive(true);
    visible = true;
}

void UIObject::Hide() {
    if (!initialized || !visible) return;
    OnHide();
    root->SetActive(false);
    visible = false;
}

void UIObject::Destroy() {
    if (std::exchange(destroying, true)) return;
    Ref<UIObject> held = this;
    Guard("the end of " + Name(), [&] { OnDestroy(); });
    whileBound.Dispose();
    bundles.Dispose();
    Guide.Clear();
    ::Destroy(root);
    initialized = false;
    GetCounter()->SetDestroyed();
}

// ---- place ----

void UIObject::SetParent(Ptr<Node> newParent) {
    parent = newParent;
    if (!root) return;
    if (root->Parent() != newParent) root->SetParent(newParent);
    if (parent) root->SetLayer(parent->Layer());
}

void UIObject::ResetTransform() {
    root->SetAnchoredPosition({});
    root->SetLocalScale(Vector3::One);
    root->SetLocalRotation({});
}

Ref<Node> UIObject::InstantiateAutoDisposeAsset(const AssetBundleLocator& locator, const std::string& assetName) {
    auto handle = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Ui, locator, assetName);
    Ref<Template> asset = handle.LoomEngineAsset();
    if (!asset) return nullptr;
    bundles.Add(handle);
    Ref<Node> made = asset->Clone(parent, &asset->Name());
    LocalizeTexts(made);
    return made;
}

void LocalizeTexts(Ptr<Node> freshTree) {
    for (const Ref<Text>& label : freshTree->GetAllBelow<Text>(/*inactiveToo=*/true)) {
        const std::string text = label->GetText();
        if (text.empty()) continue;
        if (text[0] == '#')
            label->SetText(text.substr(1));
        else
            label->SetText(text[0] == '@' ? Lang::GetString(text.substr(1)) : "");
    }
    for (const Ref<IconNumberButton>& button : freshTree->GetAllBelow<IconNumberButton>()) button->OnStart();
}

// ---- container ----

void UIContainer::MakeBoundButtons() {
    for (Click& click : std::exchange(clicks, {})) {
        Ref<UIButton> button = AddButton(click.node, click.call);
        if (click.button) *click.button = button;
    }
}

void UIContainer::OnDestroy() {
    disposables.Dispose();
    for (const Ref<UIEffectProperty>& effect : std::exchange(standaloneEffects, {})) effect->Dispose();
    effectTimers.Dispose();
    DestroyAllItem();
    DestroyAllControls();
}

void UIContainer::AddSubItemInstanceToNode(Ref<UIItem> item, Ptr<Node> node) {
    if (!item) return;
    if (node == nullptr) node = Root();
    item->SetParent(node);
    if (!item->Initialize()) return;
    item->Show();
    item->SetParent(node);  // again: now its root exists, and takes the node's layer
    item->ResetTransform();
    AddSubitem(item, node);
}

void UIContainer::AddSubitem(Ref<UIItem> item, Ptr<Node> node) {
    if (!item) return;
    if (item->container == this) {
        Log::Error("AddSubitem Error!! Subitem has been added.");
        return;
    }
    if (item->container) item->container->Detach(item);
    items.push_back({node != nullptr ? node : Root(), item});
    item->container = this;
    item->OnAttachToConainter(*this);
}

void UIContainer::Detach(Ref<UIItem> item) {
    std::erase_if(items, [&](const Entry& entry) { return entry.item == item; });
    item->ClearDisposable();
    item->OnDetachFromContainter(*this);
    item->container = nullptr;
}

void UIContainer::RemoveItem(Ptr<UIItem> item) {
    if (item == nullptr || item->container != this) return;
    Ref<UIItem> held = item;
    Detach(held);
    held->SetParent(nullptr);
}

void UIContainer::DestoryItem(Ptr<UIItem> item) {
    Ref<UIItem> held = item;
    RemoveItem(item);
    if (held) held->Destroy();
}

void UIContainer::RemoveSubitemsFromNode(Ptr<Node> node) {
    for (const Ref<UIItem>& item : ItemsOf(node)) item->Destroy();
}

void UIContainer::DestroyAllItem() {
    for (Entry& entry : std::exchange(items, {})) {
        entry.item->container = nullptr;
        entry.item->Destroy();
    }
}

RefList<UIItem> UIContainer::KeepItems(Ptr<Node> node, size_t count, const std::type_info& type,
                                       Ref<UIItem> (*make)()) {
    RefList<UIItem> kept;
    for (const Ref<UIItem>& item : ItemsOf(node)) {
        if (const UIItem& each = *item; typeid(each) != type) continue;
        item->EndBinding();
        kept.size() < count ? kept.push_back(item) : item->Destroy();
    }
    while (kept.size() < count) {
        const Ref<UIItem> item = make();
        AddSubItemInstanceToNode(item, node);
        // Without a template it is destroyed at once, but can still be asked for its name.
        if (!item) throw std::logic_error(item->Name() + " has no template");
        kept.push_back(item);
    }
    return kept;
}

void UIContainer::EndBinding() {
    UIObject::EndBinding();
    // By index, as an item may add or remove others here.
    for (size_t i = 0; i < items.size(); ++i) items[i].item->EndBinding();
}

Ref<UIButton> UIContainer::AddButton(Ptr<Node> node, Callback<> click) {
    if (!node) return nullptr;
    Ref<UIButton> button = Make<UIButton>(node);
    button->Clicked.AddListener(click);
    buttons.push_back(button);
    Guide.Check(UIGuideType::Button, node, button);
    if (node != button->Root()) Guide.Check(UIGuideType::Button, button->Root(), button);  // inside a composed control
    return button;
}

void UIContainer::DestroyAllControls() {
    for (const Ref<UIButton>& button : std::exchange(buttons, {})) button->Destroy();
}

void UIContainer::OnCheckGuideLongPress(Ptr<UGUIEventLongPress> longPress) {
    Guide.Check(UIGuideType::LongPress, longPress->GetNode(), longPress);
}

void UIContainer::OnCheckGuidePointer(Ptr<UGUIEventPointer> pointer) {
    Guide.Check(UIGuideType::Pointer, pointer->GetNode(), pointer);
}

// ---- particles ----

Ref<UIEffectProperty> UIContainer::CreateStandaloneEffect(const AssetBundleLocator& bundle,
                                                          const std::string& assetName, Ptr<Node> root,
                                                          Vector2 anchoredPosition, float durationInSec,
                                                          Callback<> onEffectEnd) {
    Ref<UIEffectProperty> effect = Make<UIEffectProperty>(assetName.empty() ? "UIEffectProperty" : assetName);
    effect->Init(bundle, assetName, root, anchoredPosition);
    effect->Play();
    standaloneEffects.push_back(effect);
    if (durationInSec <= 0) return effect;
    auto end = [this, effect, onEffectEnd] {
        RemoveStandaloneEffect(effect);
        onEffectEnd();
    };
    Timer::After(durationInSec, Callback<>(this, end)).AddTo(effectTimers);
    return effect;
}

void UIContainer::RemoveStandaloneEffect(Ptr<UIEffectProperty> effect) {
    Ref<UIEffectProperty> held = effect;
    if (std::erase(standaloneEffects, held)) held->Dispose();
}

void UIContainer::CreateRemoteEffect(const AssetBundleLocator& bundle, const std::string& assetName, Ptr<Node> root,
                                     float durationInSec, bool includeLoadDuration, Callback<> onEffectEnd,
                                     DisposableGroup* effects, Callback<Ptr<UIEffectProperty>> onCreated) {
    const int64_t askedAt = TimeHelper::GetLocalTimestampInMilliSec();
    auto create = [=, this, root = Ref<Node>(root)](EnumLoaderType, const AssetBundleLocator&) {
        if (!root) return;  // gone meanwhile
        float duration = durationInSec;
        if (includeLoadDuration && duration > 0) {
            duration -= static_cast<float>(TimeHelper::GetLocalTimestampInMilliSec() - askedAt) / 1000;
            if (duration <= 0) return;
        }
        Ref<UIEffectProperty> effect = CreateStandaloneEffect(bundle, assetName, root, duration, onEffectEnd);
        Disposable end(Callback<>(this, [this, effect] { RemoveStandaloneEffect(effect); }));
        end.AddTo(effects ? *effects : disposables);
        onCreated(effect);
    };
    AssetDownloader::Download(EnumLoaderType::Ui, bundle, {this, create}).AddTo(disposables);
}

// ---- item ----

void UIItem::OnDestroy() {
    if (container) container->Detach(this);
    UIContainer::OnDestroy();
}

void UIItem::CloseContainer() {
    if (Ref<UIContainer> window = container) window->Close();
}

void UIItem::RemoveFromParent() {
    Ref<UIItem> held = this;
    if (container) container->RemoveItem(this);
    held->Destroy();
}

void UIItem::SetScaleToControlVisible(bool show) {
    if (Root()) Root()->SetLocalScale(show ? Vector3::One : Vector3::Zero);
}

// ---- binder ----

namespace {
bool OnlyKeepsAPlace(Node& node) {
    return node.ChildCount() == 0 && !MayGrow(&node) &&
           node.Components().size() == (node.Get<LayoutElement>() != nullptr ? 1u : 0u);
}
}  // namespace

Ptr<Node> Binder::Find(std::string_view path, const BoundPart& part) {
    Ptr<Node> node = BindNode(root, path, part);
    if (node != nullptr && (!part.type || part.isOn(*node))) return node;
    Miss(path, part.type ? TypeName(*part.type->info) : "node");
    return nullptr;
}

RefList<Node> Binder::FindAll(std::string_view path, size_t count, const BoundPart& part) {
    RefList<Node> nodes;
    if (path.find("{0}") != path.npos) {
        for (size_t i = 1; i <= count; ++i) nodes.push_back(Find(Format(path, i), part));
        return nodes;
    }
    for (const Ref<Node>& node : BindNodes(root, path, count, part))
        // BindNode adds the component where the template leaves it open.
        if (BindNode(node, "", part); !part.type || part.isOn(*node)) nodes.push_back(node);
    if (nodes.size() < count) Miss(path, Format("{0} of {1}", nodes.size() + 1, count));
    return nodes;
}

void Binder::Miss(std::string_view path, const std::string& kind) const {
    if (!optional) Log::Error("{0} misses \"{1}\" ({2}) in its template {3}", owner.Name(), path, kind, root->Name());
}

// An item with a template of its own creates it if the node is an empty placeholder. Otherwise it uses the node itself.
void Binder::AddItem(Ref<UIObject> item, Ptr<Node> node) {
    const bool makesItsOwn = node != root && OnlyKeepsAPlace(*node) && !item->AssetPath().empty();
    makesItsOwn ? item->SetParent(node) : item->SetRoot(node);
    if (!item->Initialize()) return;
    if (makesItsOwn) {
        item->ResetTransform();
        item->SetActive(node->IsActive());  // from now on the item controls its visibility
        node->SetActive(true);
    }
    Ptr<UIItem> subitem = Cast<UIItem>(item);
    if (auto* container = dynamic_cast<UIContainer*>(&owner); container && subitem != nullptr)
        container->AddSubitem(subitem, item->Root()->Parent());
}

UIContainer& Binder::Container() const {
    auto* container = dynamic_cast<UIContainer*>(&owner);
    if (!container) throw std::logic_error(owner.Name() + " binds a click but is no container");
    return *container;
}

void Binder::NoteClicks(const RefList<Node>& nodes, const Callback<int>& click) {
    for (int i = 0; i < std::ssize(nodes); ++i)
        if (nodes[i] != nullptr) Container().clicks.push_back({nodes[i], [click, i] { click(i); }, nullptr});
}

void Binder::NoteClick(std::string_view path, Callback<> click, Ref<UIButton>* button) {
    auto find = [&] { return path.empty() ? Ptr<Node>(root) : root->Find(path); };
    Ptr<Node> node = find();
    if (node == nullptr || (node->Get<Button>() == nullptr && node->Get<IUIButton>() == nullptr)) {
        const bool isSeen =
            node != nullptr && node->Get<Graphic>() != nullptr;  // an image or a text that can be pressed
        isSeen ? void(Bind<Button>(root, path)) : void(Bind<StyledButton>(root, path));
        node = find();
    }
    if (node == nullptr) return Miss(path, "button");
    Container().clicks.push_back({node, std::move(click), button});
}
