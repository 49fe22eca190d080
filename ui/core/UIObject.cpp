/*
 * Takes UI objects from their template to their end, and lets containers own items, buttons and
 * effects. Initialize loads and binds the node tree and then runs the set-up hooks; Show and Hide
 * do nothing before that, and Destroy releases everything and marks the object so that a Ref to it
 * tests false. An item is known in two places, the container's mItems and its own mContainer, and
 * the code that attaches or detaches must change both. Destruction can start from either side, so
 * each side first cuts the tie that would lead back to it.
 */
#include "ui/core/UIObject.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "assets/content/AssetDownloader.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"
#include "engine/text/Utf.h"
#include "engine/time/Timer.h"
#include "engine/ui/text/Text.h"
#include "foundation/utils/time/TimeHelper.h"
#include "foundation/utils/ui/PointerEvents.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/core/UIButton.h"

namespace {

float SecondsSince(int64_t localMilliSec) {
    // Subtracts as integers first, since a float can't hold a present-day timestamp to the
    // millisecond. A difference of 1500 gives 1.5.
    return static_cast<float>(TimeHelper::GetLocalTimestampInMilliSec() - localMilliSec) / 1000;
}

}  // namespace

// ---- life ----

const std::string& UIObject::Name() const {
    // The name is cached on first use. Asked for in a base constructor, typeid would yield the
    // base type, and that name would stay.
    if (mName.empty()) mName = TypeName(typeid(*this));
    return mName;
}

const std::string& UIObject::AssetPath() {
    if (mAssetPath.empty())
        mAssetPath = AssetBundleLoader::GetStorage(EnumLoaderType::Ui)
                         ->GetAssetBundleNameByTemplate(LowerAscii(TypeName(typeid(*this))));
    return mAssetPath;
}

void UIObject::SetRoot(Ptr<Node> node) {
    mRoot = node;
    if (mRoot) mRoot->MakeRect();
}

// The flag is set before OnInitialize because Show does nothing without it. It is read again for
// the result, as a hook may destroy the object, which clears it.
bool UIObject::Initialize() {
    OnInitializeAsset();
    if (!mRoot) {
        Log::Error("{0} has no template", Name());
        GetCounter()->SetDestroyed();  // it never lives
        return false;
    }
    mInitialized = true;
    OnInitialize();
    return mInitialized;
}

void UIObject::OnInitializeAsset() {
    // A root set beforehand is kept and only bound. AssetPath() is called first because it fills
    // mAssetPath, which the same line then uses.
    if (!mRoot && !AssetPath().empty()) SetRoot(InstantiateAutoDisposeAsset(AssetBundleLocator::Create(mAssetPath)));
    if (!mRoot) return;
    Binder binder(*this, mRoot);
    OnBind(binder);
}

void UIObject::OnInitialize() {
    OnInitGuideObjIdentify();
    // Buttons are made before OnInitializeComponent, so that a subclass can already use them
    // there.
    MakeBoundButtons();
    OnInitializeComponent();
    SetActive(mRoot->IsActive());
}

void UIObject::Show() {
    if (!mInitialized || mVisible) return;
    // The hook runs before any state changes. If it throws, the object still counts as hidden and
    // can be shown later; Hide works the same way round.
    OnShow();
    mRoot->SetActive(true);
    mVisible = true;
}

void UIObject::Hide() {
    if (!mInitialized || !mVisible) return;
    OnHide();
    mRoot->SetActive(false);
    mVisible = false;
}

void UIObject::Destroy() {
    // A second call, perhaps from within OnDestroy, returns here. The Ref below keeps the object
    // in memory, since leaving its container may drop the last other reference. OnDestroy comes
    // before the releases, so overrides still have their root and bindings.
    if (std::exchange(mDestroying, true)) return;
    Ref<UIObject> held = this;
    Guard("the end of " + Name(), [&] { OnDestroy(); });
    mWhileBound.Dispose();
    mBundles.Dispose();
    mGuide.Clear();
    ::Destroy(mRoot);
    mInitialized = false;
    GetCounter()->SetDestroyed();
}

// ---- place ----

void UIObject::SetParent(Ptr<Node> newParent) {
    // Remembered even without a root, because the template is later cloned under mParent.
    mParent = newParent;
    if (!mRoot) return;
    if (mRoot->Parent() != newParent) mRoot->SetParent(newParent);
    if (mParent) mRoot->SetLayer(mParent->Layer());
}

void UIObject::ResetTransform() {
    mRoot->SetAnchoredPosition({});
    mRoot->SetLocalScale(Vector3::One);
    mRoot->SetLocalRotation({});
}

Ref<Node> UIObject::InstantiateAutoDisposeAsset(const AssetBundleLocator& locator, const std::string& assetName) {
    auto handle = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Ui, locator, assetName);
    Ref<Template> asset = handle.LoomEngineAsset();
    if (!asset) return nullptr;
    // The handle is kept until Destroy, so that the bundle stays loaded as long as the clone needs
    // it.
    mBundles.Add(handle);
    Ref<Node> made = asset->Clone(mParent, &asset->Name());
    LocalizeTexts(made);
    return made;
}

// The first character of a label decides: "#10" becomes "10", "@key" becomes the translation of
// key, and any other text is emptied as a mere sample. Run it once per fresh tree, as a second
// pass would wipe the results of the first.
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
    for (Click& click : std::exchange(mClicks, {})) {
        Ref<UIButton> button = AddButton(click.node, click.call);
        if (click.button) *click.button = button;
    }
}

void UIContainer::OnDestroy() {
    // Goes first, while effects tied to these disposables are still listed and can be removed in
    // the normal way. What remains is ended afterwards.
    mDisposables.Dispose();
    for (const Ref<UIEffectProperty>& effect : std::exchange(mStandaloneEffects, {})) effect->Dispose();
    mEffectTimers.Dispose();
    DestroyAllItem();
    DestroyAllControls();
}

void UIContainer::AddSubItemInstanceToNode(Ref<UIItem> item, Ptr<Node> node) {
    if (!item) return;
    if (node == nullptr) node = Root();
    // Set before Initialize so that the template is cloned in its place. The item is attached only
    // at the end, so its OnShow runs before this container is its mContainer.
    item->SetParent(node);
    if (!item->Initialize()) return;
    item->Show();
    item->SetParent(node);  // again: now its root exists, and takes the node's layer
    item->ResetTransform();
    AddSubitem(item, node);
}

void UIContainer::AddSubitem(Ref<UIItem> item, Ptr<Node> node) {
    if (!item) return;
    if (item->mContainer == this) {
        Log::Error("AddSubitem Error!! Subitem has been added.");
        return;
    }
    // An item belongs to one container at a time, so the former one lets go first.
    if (item->mContainer) item->mContainer->Detach(item);
    mItems.push_back({node != nullptr ? node : Root(), item});
    item->mContainer = this;
    item->OnAttachToConainter(*this);
}

void UIContainer::Detach(Ref<UIItem> item) {
    std::erase_if(mItems, [&](const Entry& entry) { return entry.item == item; });
    item->ClearDisposable();
    // mContainer is still set during this hook and cleared only afterwards.
    item->OnDetachFromContainter(*this);
    item->mContainer = nullptr;
}

void UIContainer::RemoveItem(Ptr<UIItem> item) {
    if (item == nullptr || item->mContainer != this) return;
    Ref<UIItem> held = item;
    Detach(held);
    held->SetParent(nullptr);
}

// An item of another container is destroyed as well: RemoveItem ignores it, and its own OnDestroy
// then detaches it.
void UIContainer::DestoryItem(Ptr<UIItem> item) {
    Ref<UIItem> held = item;
    RemoveItem(item);
    if (held) held->Destroy();
}

void UIContainer::RemoveSubitemsFromNode(Ptr<Node> node) {
    for (const Ref<UIItem>& item : ItemsOf(node)) item->Destroy();
}

void UIContainer::DestroyAllItem() {
    for (Entry& entry : std::exchange(mItems, {})) {
        // Cleared first so that the item's OnDestroy doesn't call Detach. OnDetachFromContainter
        // is therefore not called on this path.
        entry.item->mContainer = nullptr;
        entry.item->Destroy();
    }
}

// Brings the items of exactly this type under node to count, reusing the first ones. With five
// present and three wanted, two are destroyed; with one present, two are made. Items of other
// types, even derived ones, are left alone.
RefList<UIItem> UIContainer::KeepItems(Ptr<Node> node, size_t count, const std::type_info& type,
                                       Ref<UIItem> (*make)()) {
    RefList<UIItem> items;
    for (const Ref<UIItem>& item : ItemsOf(node)) {
        if (const UIItem& each = *item; typeid(each) != type) continue;
        // Reused items drop their old binding before the caller binds them anew.
        item->EndBinding();
        if (items.size() < count)
            items.push_back(item);
        else
            item->Destroy();
    }
    while (items.size() < count) {
        const Ref<UIItem> item = make();
        AddSubItemInstanceToNode(item, node);
        // Without a template it is destroyed at once, but can still be asked for its name.
        if (!item) throw std::logic_error(item->Name() + " has no template");
        items.push_back(item);
    }
    return items;
}

void UIContainer::EndBinding() {
    UIObject::EndBinding();
    // By index, as an item may add or remove others here.
    for (size_t i = 0; i < mItems.size(); ++i) mItems[i].item->EndBinding();
}

Ref<UIButton> UIContainer::AddButton(Ptr<Node> node, Callback<> click) {
    if (!node) return nullptr;
    Ref<UIButton> button = Make<UIButton>(node);
    button->Clicked.AddListener(click);
    mButtons.push_back(button);
    mGuide.Check(UIGuideType::Button, node, button);
    if (node != button->Root()) mGuide.Check(UIGuideType::Button, button->Root(), button);  // inside a composed control
    return button;
}

void UIContainer::DestroyAllControls() {
    for (const Ref<UIButton>& button : std::exchange(mButtons, {})) button->Destroy();
}

void UIContainer::OnCheckGuideLongPress(Ptr<UGUIEventLongPress> longPress) {
    mGuide.Check(UIGuideType::LongPress, longPress->GetNode(), longPress);
}

void UIContainer::OnCheckGuidePointer(Ptr<UGUIEventPointer> pointer) {
    mGuide.Check(UIGuideType::Pointer, pointer->GetNode(), pointer);
}

// ---- particles ----

Ref<UIEffectProperty> UIContainer::CreateStandaloneEffect(const AssetBundleLocator& bundle,
                                                          const std::string& assetName, Ptr<Node> root,
                                                          Vector2 anchoredPosition, float durationInSec,
                                                          Callback<> onEffectEnd) {
    Ref<UIEffectProperty> effect = Make<UIEffectProperty>(assetName.empty() ? "UIEffectProperty" : assetName);
    effect->Init(bundle, assetName, root, anchoredPosition);
    effect->Play();
    mStandaloneEffects.push_back(effect);
    // Zero or less means no set end: the effect stays until it is removed, and onEffectEnd isn't
    // called.
    if (durationInSec <= 0) return effect;
    auto endEffect = [this, effect, onEffectEnd] {
        RemoveStandaloneEffect(effect);
        onEffectEnd();
    };
    // Kept in mEffectTimers so that no timer fires after the container's end.
    Timer::After(durationInSec, Callback<>(this, endEffect)).AddTo(mEffectTimers);
    return effect;
}

void UIContainer::RemoveStandaloneEffect(Ptr<UIEffectProperty> effect) {
    Ref<UIEffectProperty> held = effect;
    // Disposes only if the effect was still listed, so the timer, a disposable and a direct call
    // may all end the same effect.
    if (std::erase(mStandaloneEffects, held)) held->Dispose();
}

void UIContainer::CreateRemoteEffect(const AssetBundleLocator& bundle, const std::string& assetName, Ptr<Node> root,
                                     float durationInSec, bool includeLoadDuration, Callback<> onEffectEnd,
                                     DisposableGroup* effects, Callback<Ptr<UIEffectProperty>> onCreated) {
    const int64_t askedAt = TimeHelper::GetLocalTimestampInMilliSec();
    auto create = [=, this, root = Ref<Node>(root)](EnumLoaderType, const AssetBundleLocator&) {
        const bool isLimited = durationInSec > 0;
        // With 5 s wanted and 2 s of loading, 3 s remain; after 6 s of loading nothing is created
        // and neither callback runs. An unlimited effect misses nothing, so its duration stays
        // unlimited below.
        const float missedSec = isLimited && includeLoadDuration ? SecondsSince(askedAt) : 0;
        const bool isTooLate = isLimited && missedSec >= durationInSec;
        if (!root || isTooLate) return;  // the node may be gone meanwhile
        Ref<UIEffectProperty> effect =
            CreateStandaloneEffect(bundle, assetName, root, durationInSec - missedSec, onEffectEnd);
        Disposable end(Callback<>(this, [this, effect] { RemoveStandaloneEffect(effect); }));
        end.AddTo(effects ? *effects : mDisposables);
        onCreated(effect);
    };
    AssetDownloader::Download(EnumLoaderType::Ui, bundle, {this, create}).AddTo(mDisposables);
}

// ---- item ----

void UIItem::OnDestroy() {
    // Detaches before the rest is torn down, so the container no longer lists a dying item.
    if (mContainer) mContainer->Detach(this);
    UIContainer::OnDestroy();
}

void UIItem::CloseContainer() {
    // The copy keeps the container alive, since closing it may destroy this item and with it
    // mContainer.
    if (Ref<UIContainer> window = mContainer) window->Close();
}

void UIItem::RemoveFromParent() {
    Ref<UIItem> held = this;
    if (mContainer) mContainer->RemoveItem(this);
    held->Destroy();
}

void UIItem::SetScaleToControlVisible(bool show) {
    // Hides by scale alone: the node stays active, and neither OnShow nor OnHide runs.
    if (Root()) Root()->SetLocalScale(show ? Vector3::One : Vector3::Zero);
}
