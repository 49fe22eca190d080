#pragma once
// Something that takes long to make: it is made by a worker, a few at a time, or by whoever needs it before.
//
//   auto pixels = std::make_shared<Ahead<Pixels>>([bytes] { return Decode(bytes); });
//   AheadOfUse::MakeSoon(pixels);
//   ...
//   Show(pixels->Get());      throws what making them threw
//
// What makes it touches only what it was given, as every worker's job (Workers.h).

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>

class AheadOfUse {
public:
    virtual ~AheadOfUse() = default;
    static void MakeSoon(const std::shared_ptr<AheadOfUse>& made);  // nothing happens when nobody holds it any more
    bool IsMade() const { return isMade; }

protected:
    void MakeOnce();
    virtual void Make() = 0;

    std::exception_ptr error;

private:
    struct Queue;

    std::once_flag once;
    std::atomic<bool> isMade = false;
};

template <class T>
class Ahead final : public AheadOfUse {
public:
    explicit Ahead(std::function<T()> make) : make(std::move(make)) {}

    T& Get() {
        MakeOnce();
        if (error) std::rethrow_exception(error);
        return value;
    }

private:
    void Make() override {
        value = make();
        make = nullptr;
    }

    std::function<T()> make;
    T value{};
};
