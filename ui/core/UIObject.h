#pragma once
// The tree of view objects. Everything that shows something derives from one of these:
//
//   UIObject      has a root node; is initialized, shown, hidden and destroyed once
//   UIContainer   owns what is made inside it: items, buttons, subscriptions
//   UIItem        a part that lives in a container: a cell, a panel, the body of an alert
//   UIView        a window (UIView.h)
//
// A view shows the template of its name, such as the root "mailreadview" of content/ui/_social/mailsystem.views, and
// says in OnBind where its parts are:
//
//   void MailReadView::OnBind(Binder& node) {
//       node("Top/mLblTitle", mLblTitle);
//       node("Center/mReward", mReward);                      a UIItem over that node
//       node("Bottom/mBtnDelete", mBtnDelete, &MailReadView::OnDelete);
//       node("Bottom/mBtnShare", [this] { mMail->Share(); });
//       node("Tabs/Tab{0}", mTabs, 3, &MailReadView::OnTab);  Tab1 to Tab3; OnTab(int index) hears 0 to 2
//       node.Optional("Top/mIcon", mIcon);                    all else that is missing is an error
//   }
//
// Its source includes ui/ViewParts.h; its header only this, which names the usual controls.

#include "assets/bundles/AssetBundleLocator.h"
#include "engine/assets/Bind.h"
#include "engine/core/Disposable.h"
#include "ui/core/UIGuide.h"

class AdvancedImage;
class Binder;
class Button;
class CountdownLabel;
class IconNumberButton;
class InputField;
class RowList;
class Slider;
class StyledButton;
class StyledTabView;
class StyledText;
class StyledToggleButton;
class TableView;
class UIButton;
class UIContainer;
class UIEffectProperty;
class UIHotImage;
class UIPlayerHead;
class UIRichText;
class UGUIEventLongPress;
class UGUIEventPointer;

class UIObject : public Counted {
public:
    UIObject() = default;

    const std::string& Name() const;                     // that of its class, unless it has set another
    bool IsInitialized() const { return mInitialized; }  // from a successful Initialize until Destroy
    bool IsVisible() const { return mVisible; }
    Ptr<Node> Root() const { return mRoot; }
    // Uses an existing node. Without this call, Initialize creates one from the template.
    void SetRoot(Ptr<Node> node);

    bool Initialize();
    void Show();
    void Hide();
    void SetActive(bool active) {
        if (active)
            Show();
        else
            Hide();
    }
    void Destroy();  // only the first call does anything
    void Close() { Destroy(); }

    // Where the root hangs, or will hang once it is made.
    void SetParent(Ptr<Node> parent);
    void ResetTransform();
    void SetAsTopUI() { mRoot->SetAsLastSibling(); }
    void SetAsBottomUI() { mRoot->SetSiblingIndex(0); }
    virtual Vector2 GetPosition() const { return mRoot->AnchoredPosition(); }
    virtual void SetPosition(Vector2 position) { mRoot->SetAnchoredPosition(position); }
    virtual void Offset(Vector2 offset) { SetPosition(GetPosition() + offset); }
    virtual Vector2 GetSize() const { return mRoot->Size(); }
    virtual void SetSize(Vector2 size) { mRoot->SetSize(size); }

    // A copy of a template under the parent; its bundle stays open as long as this object lives. None when it's
    // missing.
    Ref<Node> InstantiateAutoDisposeAsset(const AssetBundleLocator& locator, const std::string& assetName = "");
    DisposableGroup& AssetBundleDisposables() { return mBundles; }

    // For what a row of a list subscribes to in its Binding: it ends when the row leaves the view or is bound anew.
    DisposableGroup& WhileBound() { return mWhileBound; }
    virtual void EndBinding() { mWhileBound.Clear(); }  // by the list; also that of the items in it

protected:
    void SetName(std::string newName) { mName = std::move(newName); }
    // Only for a view that shows another template than that of its name, or whose derived classes show its own:
    // SetAsset("itemview/prefab/simplecard.assetbundle").
    void SetAsset(std::string bundle) { mAssetPath = std::move(bundle); }

    // ---- hooks, in the order in which Initialize runs them. An override calls its base's first, unless that is empty
    virtual void OnInitializeAsset();  // makes the root from the template, then binds
    virtual void OnBind(Binder& node) {}
    virtual void OnInitialize();              // the two below, with its buttons between; shows it if its root is active
    virtual void OnInitGuideObjIdentify() {}  // the tutorial's targets: Guide.AddIdentify(node, {...})
    virtual void OnInitializeComponent() {}   // sub-items, subscriptions
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnDestroy() {}

    UIGuideIdentify mGuide;

private:
    friend class Binder;

    virtual void MakeBoundButtons() {}
    const std::string& AssetPath();  // of its template; empty if it has none of its own

    mutable std::string mName;
    std::string mAssetPath;
    Ref<Node> mRoot, mParent;
    DisposableGroup mBundles, mWhileBound;
    bool mInitialized = false, mVisible = false, mDestroying = false;
};

class UIItem;

class UIContainer : public UIObject {
public:
    DisposableGroup& Disposables() { return mDisposables; }
    void ClearDisposable() { mDisposables.Clear(); }

    // ---- items. They are shown and closed with the container ----
    // A new one from its template, under a node; none means the container's own root.
    template <class T>
    Ref<T> AddSubitemToNode(Ptr<Node> node = nullptr) {
        Ref<T> item = Make<T>();
        AddSubItemInstanceToNode(item, node);
        return item;
    }
    void AddSubItemInstanceToNode(Ref<UIItem> item, Ptr<Node> node);
    // Adds an item that already uses a node of this container.
    void AddSubitem(Ref<UIItem> item, Ptr<Node> node = nullptr);
    void RemoveItem(Ptr<UIItem> item);  // takes it out of the tree, and leaves it alive
    void DestoryItem(Ptr<UIItem> item);
    void RemoveSubitemsFromNode(Ptr<Node> node);  // destroys them
    void DestroyAllItem();
    template <class T = UIItem>
    std::vector<Ref<T>> ItemsOf(Ptr<Node> node) const {
        std::vector<Ref<T>> found;
        for (const Entry& entry : mItems)
            if (entry.node == node.Raw())
                if (Ptr<T> item = Cast<T>(entry.item); item != nullptr) found.push_back(item);
        return found;
    }

    void EndBinding() override;

    // ---- lists, from their data: ui/lists/Rows.h ----
    template <class ROW, class DATAS, class BIND = std::nullptr_t>
    auto ShowRows(Ptr<TableView> table, const DATAS& datas, BIND bind = nullptr);
    void ShowRows(Ptr<TableView> table, RowList rows);
    template <class ITEM, class DATAS, class BIND = std::nullptr_t>
    auto ShowItems(Ptr<Node> node, const DATAS& datas, BIND bind = nullptr);

    // ---- buttons ----
    Ref<UIButton> AddButton(Ptr<Node> node, Callback<> click);
    void DestroyAllControls();
    // Called when a long press was added to a node. If the tutorial points at that node, it watches the press, too.
    void OnCheckGuideLongPress(Ptr<UGUIEventLongPress> longPress);
    void OnCheckGuidePointer(Ptr<UGUIEventPointer> pointer);  // nobody calls it yet

    // ---- particles, for a time in seconds; 0: until they are removed. They end with the container ----
    Ref<UIEffectProperty> CreateStandaloneEffect(const AssetBundleLocator& bundle, const std::string& assetName,
                                                 Ptr<Node> root, Vector2 anchoredPosition, float durationInSec = 0,
                                                 Callback<> onEffectEnd = nullptr);
    Ref<UIEffectProperty> CreateStandaloneEffect(const AssetBundleLocator& bundle, const std::string& assetName,
                                                 Ptr<Node> root, float durationInSec = 0,
                                                 Callback<> onEffectEnd = nullptr) {
        return CreateStandaloneEffect(bundle, assetName, root, Vector2{}, durationInSec, std::move(onEffectEnd));
    }
    void RemoveStandaloneEffect(Ptr<UIEffectProperty> effect);
    // From a bundle that may have to be downloaded first. That time may count: a late effect is then shorter, or
    // is skipped. If a group is given, it ends the effect earlier, and must live as long as the container.
    void CreateRemoteEffect(const AssetBundleLocator& bundle, const std::string& assetName, Ptr<Node> root,
                            float durationInSec = 0, bool includeLoadDuration = false, Callback<> onEffectEnd = nullptr,
                            DisposableGroup* effects = nullptr, Callback<Ptr<UIEffectProperty>> onCreated = nullptr);

protected:
    void OnDestroy() override;

private:
    friend class Binder;
    friend class UIItem;
    struct Entry {
        Ref<Node> node;
        Ref<UIItem> item;
    };
    struct Click {  // noted while binding; buttons are made once the tutorial's targets are known
        Ref<Node> node;
        Callback<> call;
        Ref<UIButton>* button;
    };

    void MakeBoundButtons() final;
    void Detach(Ref<UIItem> item);
    // Keeps `count` items of one class under a node: reuses the existing ones, and creates the missing ones.
    RefList<UIItem> KeepItems(Ptr<Node> node, size_t count, const std::type_info& type, Ref<UIItem> (*make)());

    DisposableGroup mDisposables, mEffectTimers;
    RefList<UIEffectProperty> mStandaloneEffects;
    std::vector<Entry> mItems;
    std::vector<Ref<UIButton>> mButtons;
    std::vector<Click> mClicks;
};

class UIItem : public UIContainer {
public:
    // Initialized and shown, under a parent or at the top.
    template <class T>
    static Ref<T> Create(Ptr<Node> parent = nullptr) {
        Ref<T> item = Make<T>();
        item->SetParent(parent);
        item->Initialize();
        item->Show();
        return item;
    }

    Ptr<UIContainer> Container() const { return mContainer; }  // none while it is attached to none
    void CloseContainer();                                     // how the body of an alert ends
    void RemoveFromParent();
    virtual void SetScaleToControlVisible(bool show);  // hides it without deactivating

    virtual void OnReset() {}  // its alert or tab is seen again
    virtual void OnAttachToConainter(UIContainer& to) {}
    virtual void OnDetachFromContainter(UIContainer& from) {}

protected:
    void OnDestroy() override;

private:
    friend class UIContainer;
    UIContainer* mContainer = nullptr;  // outlives the attachment
};

// Texts of a template are placeholders and come up empty, except "#Anything", which is shown without its mark, and
// "@key", which becomes the localized text of that key. InstantiateAutoDisposeAsset does this to all it makes. If you
// clone a template in another way, call this before anything sets a text there.
void LocalizeTexts(Ptr<Node> freshTree);

// What a click calls: a function of the view, or a lambda, which is tied to the view.
template <class F, class... Args>
concept ClickHandler = std::is_member_function_pointer_v<F> || std::is_invocable_v<F&, Args...>;

// Binds the parts of a view by their node paths, which are written only there. A missing part is an error in the log.
class Binder {
public:
    Binder(UIObject& owner, Ptr<Node> root) : mOwner(owner), mRoot(root) {}

    // A node, a component, or an item over the node.
    template <class T>
    Binder& operator()(std::string_view path, Ref<T>& part) {
        Take(Find(path, PartOf<T>()), part);
        return *this;
    }
    // The same, pressed as a button.
    template <class T, ClickHandler F>
    Binder& operator()(std::string_view path, Ref<T>& part, F click) {
        if constexpr (std::is_same_v<T, UIButton>)
            NoteClick(path, Tie(click), &part);
        else if ((*this)(path, part); part != nullptr)
            NoteClick(path, Tie(click), nullptr);
        return *this;
    }
    template <ClickHandler F>
    Binder& operator()(std::string_view path, F click) {
        NoteClick(path, Tie(click), nullptr);
        return *this;
    }
    // A series, "Star{0}" for Star1, Star2 ...; or all children of the path's last name.
    template <class T>
    Binder& operator()(std::string_view path, std::vector<Ref<T>>& parts, size_t count) {
        parts.clear();
        for (const Ref<Node>& node : FindAll(path, count, PartOf<T>())) Take(node, parts.emplace_back());
        return *this;
    }
    // The same, each pressed with its index.
    template <class T, ClickHandler<int> F>
    Binder& operator()(std::string_view path, std::vector<Ref<T>>& parts, size_t count, F click) {
        const RefList<Node> nodes = FindAll(path, count, PartOf<T>());
        parts.clear();
        for (const Ref<Node>& node : nodes) Take(node, parts.emplace_back());
        NoteClicks(nodes, Tie<int>(click));
        return *this;
    }
    // Any of these, for a part that only some of a view's templates have.
    template <class... Args>
    Binder& Optional(std::string_view path, Args&&... args) {
        Binder quiet(mOwner, mRoot);
        quiet.mOptional = true;
        quiet(path, std::forward<Args>(args)...);
        return *this;
    }

private:
    template <class T>
    static BoundPart PartOf() {
        return BoundPartOf<std::conditional_t<std::is_base_of_v<UIObject, T>, Node, T>>();
    }
    template <class T>
    void Take(Ptr<Node> node, Ref<T>& part) {
        if (node == nullptr)
            part = nullptr;
        else if constexpr (std::is_base_of_v<UIObject, T>)
            AddItem(part = Make<T>(), node);
        else if constexpr (std::is_same_v<T, Node>)
            part = node;
        else
            part = node->Get<T>();
    }
    template <class... Args, class M, class View>
    Callback<Args...> Tie(M View::* method) {
        return {static_cast<View*>(&mOwner), method};
    }
    template <class... Args, class F>
    Callback<Args...> Tie(F lambda) {
        return {&mOwner, std::move(lambda)};
    }

    Ptr<Node> Find(std::string_view path, const BoundPart& part);  // none unless it has the part
    RefList<Node> FindAll(std::string_view path, size_t count, const BoundPart& part);
    void LogMissing(std::string_view path, const std::string& kind) const;
    void AddItem(Ref<UIObject> item, Ptr<Node> node);
    UIContainer& Container() const;
    void NoteClick(std::string_view path, Callback<> click, Ref<UIButton>* button);
    void NoteClicks(const RefList<Node>& nodes, const Callback<int>& click);

    UIObject& mOwner;
    Ref<Node> mRoot;
    bool mOptional = false;
};
