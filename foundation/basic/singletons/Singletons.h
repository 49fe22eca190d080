#pragma once
// Services that are made at their first use and live until shutdown.
//
//   class DelayLoadJobManager : public SingletonQuill<DelayLoadJobManager>        a plain class
//   class PluginManager : public SingletonLoom<PluginManager>                     a component with an object of its own
//
// Instance() creates the service; ExistInstance(), which only component services have, never does. Set-up code that
// needs Instance() belongs in OnCreateSingleton or OnCreate. During shutdown no service is created any more: asking for
// one throws.

#include "engine/core/LiveObjects.h"
#include "engine/core/Slot.h"
#include "engine/object/Stage.h"

template <class T>
class SingletonQuill : public Counted {
public:
    static T& Instance() {
        if (!_instance.Get()) {
            _instance.Get() = Make<T>();
            _instance.Get()->OnCreateSingleton();
        }
        return *_instance.Get();
    }
    static void Purge() {
        if (!_instance.IsFilled() || !_instance.Get()) return;
        _instance.Get()->OnPurge();
        _instance.Get() = nullptr;
    }

    virtual void OnCreateSingleton() {}
    virtual void OnPurge() = 0;

protected:
    SingletonQuill() {
        if (_instance.IsFilled() && _instance.Get())
            throw std::logic_error("Can't create singleton instance more than once.");
    }

private:
    static inline Slot<Ref<T>> _instance;
};

// The parent of the objects of all component singletons. It outlives levels.
struct SingletonLoomRoot {
    static Ptr<Node> Instance();
};

template <class T>
class SingletonLoom : public Component {
public:
    static T& Instance() {
        if (!_instance.Get()) Create();
        return *_instance.Get();
    }
    static Ptr<T> ExistInstance() { return _instance.IsFilled() ? Ptr<T>(_instance.Get()) : nullptr; }
    static void Purge() {
        Ref<T> instance = ExistInstance();
        if (!instance) return;
        instance->OnPurge();
        Destroy(instance->GetNode());
        _instance.Get() = nullptr;
    }

    virtual void OnCreate() {}
    virtual void OnPurge() = 0;

private:
    // The object wakes only after Instance() knows it, as OnWake may ask for it.
    static void Create() {
        Ref<Node> host = Node::Create(TypeName<T>(), SingletonLoomRoot::Instance());
        host->SetActive(false);
        _instance.Get() = host->template Add<T>();
        host->SetActive(true);
        if (Ref<T> instance = _instance.Get()) instance->OnCreate();
    }

    static inline Slot<Ref<T>> _instance;
};

// ---- nobody uses these three yet ----

// Runs routines for classes that are no components, and outlives their systems.
class CoroutineController final : public SingletonLoom<CoroutineController> {
public:
    void Stop(const Routine& routine) { routine.Stop(); }
    void OnPurge() override { StopAllRoutines(); }
};

// A component that is made by an explicit call only.
template <class T>
class GameSingleton : public Component {
public:
    static Ptr<T> Instance() { return instance.IsFilled() ? Ptr<T>(instance.Get()) : nullptr; }
    static Ptr<T> CreateInstance() {
        if (!instance.Get()) {
            Ref<Node> host = Node::Create(TypeName<T>());
            instance.Get() = host->template Add<T>();
            instance.Get()->OnCreated();
            Stage::Keep(host);
        }
        return instance.Get();
    }
    virtual void OnCreated() {}
    void OnDestroy() override {
        if (instance.IsFilled()) instance.Get() = nullptr;
    }

private:
    static inline Slot<Ref<T>> instance;
};

// A component that stands in a level: the first active one.
template <class T>
class SceneSingleton : public Component {
public:
    static Ptr<T> Instance() {
        if (!instance.Get()) instance.Get() = Stage::FindComponent<T>();
        return instance.Get();
    }
    void OnDestroy() override {
        if (instance.IsFilled()) instance.Get() = nullptr;
    }

private:
    static inline Slot<Ref<T>> instance;
};
