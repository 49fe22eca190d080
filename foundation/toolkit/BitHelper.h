#pragma once
// The left (high) and the right (low) half of a byte, an int32_t or an int64_t. Only tests use it.

#include <cstdint>
#include <type_traits>

namespace BitHelper {

template <class T>
constexpr int HalfBits = sizeof(T) * 4;

template <class T>
constexpr T GetLeftBit(T data) {
    return static_cast<T>(static_cast<std::make_unsigned_t<T>>(data) >> HalfBits<T>);
}
template <class T>
constexpr T GetRightBit(T data) {
    return static_cast<T>(data & ((T{1} << HalfBits<T>)-1));
}
template <class T>
constexpr T SetLeft(T sourceData, T leftData) {  // the right half of leftData becomes the left one
    return static_cast<T>(static_cast<std::make_unsigned_t<T>>(leftData) << HalfBits<T> | GetRightBit(sourceData));
}
template <class T>
constexpr T SwapLeftRight(T data) {
    return SetLeft(GetLeftBit(data), data);
}

}  // namespace BitHelper
