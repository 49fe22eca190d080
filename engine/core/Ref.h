#pragma once
// Shared objects. Make<T>(...) creates one, Ref<T> owns it, Ptr<T> points to it without owning.
//
// "Is it there", "is it alive" and "is it the same" are three questions:
//   ref != nullptr   it points somewhere, even to a destroyed object
//   if (ref)         it points to an object that lives
//   a == b           they point to the same object, alive or not
// Only nodes, components, assets and views are destroyed while somebody holds them: for all else the first two are one.
// `->` on none throws NoneError, so a bad message ends its handler and not the program. On a destroyed object `->`
// still reaches the object, which answers neutrally; its memory is freed with the last Ref.
//
// Only the main thread may use shared objects: their counts aren't atomic.

#include <cstddef>
#include <cstdint>
#include <functional>
#include <new>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

struct NoneError : std::logic_error {
    using std::logic_error::logic_error;
};
// `function` is the __PRETTY_FUNCTION__ of a class template's member: the error names the type in it.
[[noreturn]] void ThrowNone(const char* function);

// Data about each type created by Make: how many objects live, and how one is destroyed.
struct LiveType {
    const std::type_info& info;
    void (*destruct)(void* object);
    size_t headSize;
    size_t alignment;
    int64_t live = 0;
    bool listed = false;
};

// Stands in front of each shared object, in the same piece of memory.
class Counter {
public:
    explicit Counter(LiveType& type);

    void Hold() { ++owners; }
    void LetGo() {
        if (--owners == 0) [[unlikely]]
            End();
    }
    void Watch() { ++watchers; }
    void Unwatch() {
        if (--watchers == 0) Free();
    }
    bool IsAlive() const { return !destroyed; }
    void SetDestroyed() { destroyed = true; }
    uint32_t Owners() const { return owners; }
    void Abandon();  // the constructor threw

private:
    void End();
    void Free();

    uint32_t owners = 1;
    uint32_t watchers : 31 = 1;  // weak holders, and one for all owners together
    uint32_t destroyed : 1 = 0;
    LiveType& type;
};

class Counted {
public:
    Counted(const Counted&) = delete;
    Counted& operator=(const Counted&) = delete;
    virtual ~Counted() = default;

    virtual void OnMade() {}  // the part of the construction that may call hooks and hand out references
    bool IsAlive() const { return counter->IsAlive(); }
    Counter* GetCounter() const { return counter; }

protected:
    Counted();

private:
    Counter* const counter;
};

// The counter of an object that is known by one of its contracts only.
Counter* CounterOf(const Counted* object);
template <class T>
Counter* CounterOf(T* object) {
    if constexpr (std::is_base_of_v<Counted, T>)
        return object ? object->GetCounter() : nullptr;
    else
        return CounterOf(dynamic_cast<const Counted*>(object));
}

template <class T>
class Ptr;

template <class T>
class Ref {
public:
    using Type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* other) : object(other), counter(CounterOf(other)) { Hold(); }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(Ptr<U> other) : Ref(static_cast<T*>(other.Raw())) {}
    Ref(const Ref& other) : object(other.object), counter(other.counter) { Hold(); }
    Ref(Ref&& other) noexcept
        : object(std::exchange(other.object, nullptr)), counter(std::exchange(other.counter, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : object(other.object), counter(other.counter) {
        Hold();
    }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(Ref<U>&& other) noexcept
        : object(std::exchange(other.object, nullptr)), counter(std::exchange(other.counter, nullptr)) {}
    ~Ref() {
        if (counter) counter->LetGo();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object, other.object);
        std::swap(counter, other.counter);
        return *this;
    }

    explicit operator bool() const { return counter && counter->IsAlive(); }
    T* operator->() const { return object ? object : (ThrowNone(__PRETTY_FUNCTION__), object); }
    T& operator*() const { return *operator->(); }
    T* Raw() const { return object; }
    Counter* GetCounter() const { return counter; }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return counter == other.GetCounter();
    }
    bool operator==(const T* other) const { return object == other; }
    bool operator==(std::nullptr_t) const { return !object; }

private:
    template <class U>
    friend class Ref;
    template <class U, class... Args>
    friend Ref<U> Make(Args&&... args);

    struct Adopted {};
    Ref(T* object, Counter* counter, Adopted) : object(object), counter(counter) {}
    void Hold() {
        if (counter) counter->Hold();
    }

    T* object = nullptr;
    Counter* counter = nullptr;
};
template <class T>
Ref(T*) -> Ref<T>;
template <class T>
Ref(Ptr<T>) -> Ref<T>;

// For parameters and results. A field is a Ref, or a plain pointer to something that lives longer.
template <class T>
class Ptr {
public:
    using Type = T;

    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* other) : object(other) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ptr(Ptr<U> other) : object(other.Raw()) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ptr(const Ref<U>& other) : object(other.Raw()) {}

    explicit operator bool() const {
        if constexpr (std::is_base_of_v<Counted, std::remove_const_t<T>>)
            return object && object->IsAlive();
        else if constexpr (std::is_polymorphic_v<T>) {
            const Counted* counted = dynamic_cast<const Counted*>(object);
            return counted ? counted->IsAlive() : object != nullptr;
        } else
            return object != nullptr;
    }
    T* operator->() const { return object ? object : (ThrowNone(__PRETTY_FUNCTION__), object); }
    T& operator*() const { return *operator->(); }
    T* Raw() const { return object; }

    template <class U>
    bool operator==(Ptr<U> other) const {
        return object == other.Raw();
    }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return object == other.Raw();
    }
    bool operator==(std::nullptr_t) const { return !object; }

private:
    T* object = nullptr;
};

void* AllocateCounted(LiveType& type, size_t size, Counter*& counter);

template <class T>
LiveType& LiveTypeOf() {
    static LiveType type{typeid(T), [](void* object) { static_cast<T*>(object)->~T(); },
                         (sizeof(Counter) + alignof(T) - 1) / alignof(T) * alignof(T),
                         alignof(T) > alignof(Counter) ? alignof(T) : alignof(Counter)};
    return type;
}

// The only way to create a shared object.
template <class T, class... Args>
Ref<T> Make(Args&&... args) {
    static_assert(std::is_base_of_v<Counted, T>);
    Counter* counter;
    void* memory = AllocateCounted(LiveTypeOf<T>(), sizeof(T), counter);
    T* object;
    try {
        object = new (memory) T(std::forward<Args>(args)...);
    } catch (...) {
        counter->Abandon();
        throw;
    }
    Ref<T> made(object, counter, typename Ref<T>::Adopted{});
    static_cast<Counted*>(object)->OnMade();
    return made;
}

template <class T>
using RefList = std::vector<Ref<T>>;

// The object seen as another of its classes or contracts; none when it isn't one.
template <class T, class U>
Ptr<T> Cast(U* object) {
    return dynamic_cast<T*>(object);
}
template <class T, class U>
Ptr<T> Cast(Ptr<U> object) {
    return dynamic_cast<T*>(object.Raw());
}
template <class T, class U>
Ptr<T> Cast(const Ref<U>& object) {
    return dynamic_cast<T*>(object.Raw());
}

// Points to an object that may go; Lock gives it back while it lives. For registries and caches.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(const Ref<T>& ref) : object(ref.Raw()), counter(ref.GetCounter()) {
        if (counter) counter->Watch();
    }
    Weak(T* other) : Weak(Ref<T>(other)) {}
    Weak(const Weak& other) : object(other.object), counter(other.counter) {
        if (counter) counter->Watch();
    }
    Weak(Weak&& other) noexcept
        : object(std::exchange(other.object, nullptr)), counter(std::exchange(other.counter, nullptr)) {}
    ~Weak() {
        if (counter) counter->Unwatch();
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(object, other.object);
        std::swap(counter, other.counter);
        return *this;
    }
    Ref<T> Lock() const { return counter && counter->IsAlive() ? Ref<T>(object) : Ref<T>(); }
    bool operator==(const Weak& other) const { return counter == other.counter; }

private:
    T* object = nullptr;
    Counter* counter = nullptr;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return std::hash<const void*>()(ref.GetCounter()); }
};
template <class T>
struct std::hash<Ptr<T>> {
    size_t operator()(Ptr<T> ptr) const { return std::hash<const void*>()(ptr.Raw()); }
};
