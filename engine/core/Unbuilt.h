#pragma once
// The body of a function that others call already, but whose feature doesn't stand yet. It stands in its owner's folder,
// under its own name, so that one search lists all that is owed:
//
//   void ShowTrainGiftView() { Unbuilt(); }
//   int32_t HeroCount() const { return Unbuilt(); }      answers the type's zero

#include <source_location>

class Unbuilt {
public:
    explicit Unbuilt(std::source_location where = std::source_location::current());  // logs each function once

    template <class T>
    operator T() const {
        return T();
    }
};
