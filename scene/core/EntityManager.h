#pragma once
// Keeps a layer's entities: gives them ids that are never used again, finds, walks and clears them. What is added or
// removed during a walk doesn't disturb it.

#include <functional>
#include <map>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "foundation/basic/schemas/TypeIndex.h"
#include "scene/properties/collections/ListProperty.h"

class SceneObjectContext;

template <class BASE>
class IEntitySubsetsInterface : public Counted {
public:
    virtual void AddEntity(const Ref<BASE>& entity) = 0;
    virtual void RemoveEntity(const Ref<BASE>& entity) = 0;
    virtual void Clear() = 0;
};

template <class BASE>
class EntityManager {
public:
    explicit EntityManager(SceneObjectContext& context) : context(context) {}

    ListProperty<Ref<BASE>> Container;  // those that the layer ticks: all that were created here

    template <class T = BASE, class... Args>
    Ref<T> CreateEntity(Args&&... args) {
        Ref<T> entity = Make<T>(std::forward<Args>(args)...);
        entity->SetSceneContext(context);
        ++lastId;
        entity->SetEntityID(lastId);
        Container.AddRange({entity});
        AddEntity(entity);
        return entity;
    }
    // Adds an entity that was made elsewhere or removed before. Its owner ticks it.
    template <class T>
    void AddEntity(const Ref<T>& entity) {
        if (entity == nullptr || entities.Has(entity->EntityID())) return;
        entities.Set(entity->EntityID(), entity);
        if (IEntitySubsetsInterface<BASE>* subset = FindSubset<T>()) subset->AddEntity(entity);
    }
    // Takes it out without clearing it.
    void RemoveEntity(const Ref<BASE>& entity) {
        if (entity == nullptr || !entities.Remove(entity->EntityID())) return;
        Container.Remove(entity);
        for (auto& [type, subset] : subsets) subset->RemoveEntity(entity);
    }

    Ptr<BASE> TryGetEntity(int32_t id) const { return entities.Get(id); }
    // `matches` only looks, so this is no walk that could be disturbed.
    Ptr<BASE> TryGetEntity(const std::function<bool(BASE&)>& matches) const {
        for (const auto& [id, entity] : entities)
            if (matches(*entity)) return entity;
        return nullptr;
    }
    void Foreach(const std::function<void(BASE&)>& action) const {
        for (const Ref<BASE>& entity : entities.Values()) action(*entity);
    }
    size_t Count() const { return entities.Count(); }

    // ---- subsets: the first one of a class counts ----
    template <class T>
    void AddEntitySubsets(Ref<IEntitySubsetsInterface<BASE>> subset) {
        subsets.emplace(TypeIndex<T>::Type_Index(), std::move(subset));
    }
    template <class T>
    void ForeachInSubset(const std::function<void(T&)>& action) const;

    // Called when the scene is left. The layer's next scene begins with the same subsets. Doesn't clear the entities.
    void ClearOnExiting() {
        entities.Clear();
        Container.Clear();
        for (auto& [type, subset] : subsets) subset->Clear();
    }
    void Clear() {
        const RefList<BASE> cleared = entities.Values();
        ClearOnExiting();
        subsets.clear();
        for (const Ref<BASE>& entity : cleared) Guard("clearing an entity", [&] { entity->Clear(); });
    }

private:
    template <class T>
    IEntitySubsetsInterface<BASE>* FindSubset() const {
        const auto found = subsets.find(TypeIndex<T>::Type_Index());
        return found == subsets.end() ? nullptr : found->second.Raw();
    }

    SceneObjectContext& context;
    OrderedMap<int32_t, Ref<BASE>> entities;
    std::map<int32_t, Ref<IEntitySubsetsInterface<BASE>>> subsets;  // by class
    int32_t lastId = 0;
};

// The entities of one class, collected as they are added, for loops over this class alone:
//
//   units->AddToEntityManager(EntityMgr());
//   EntityMgr().ForeachInSubset<RTSActiveEntity>([](RTSActiveEntity& unit) { ... });
template <class BASE, class T>
class EntitySubsetsProperty final : public IEntitySubsetsInterface<BASE> {
public:
    ListProperty<Ref<T>> Container;

    void AddToEntityManager(EntityManager<BASE>& manager) { manager.template AddEntitySubsets<T>(this); }
    void AddEntity(const Ref<BASE>& entity) override { Container.AddRange({static_cast<T*>(entity.Raw())}); }
    void RemoveEntity(const Ref<BASE>& entity) override { Container.Remove(Cast<T>(entity)); }
    Ptr<T> TryGetEntity(const std::function<bool(T&)>& matches) const {
        for (const Ref<T>& entity : Container)
            if (matches(*entity)) return entity;
        return nullptr;
    }
    void Foreach(const std::function<void(T&)>& action) const {
        for (const auto entities = Container.Array(); const Ref<T>& entity : *entities) action(*entity);
    }
    void Clear() override { Container.Clear(); }
};

template <class BASE>
template <class T>
void EntityManager<BASE>::ForeachInSubset(const std::function<void(T&)>& action) const {
    if (IEntitySubsetsInterface<BASE>* subset = FindSubset<T>())
        static_cast<EntitySubsetsProperty<BASE, T>&>(*subset).Foreach(action);
}
