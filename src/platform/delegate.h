#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <cstring>
#include <functional>
#include <type_traits>

namespace Orvane {

/// Something to call, that can be compared: two delegates are equal when they name the same method of the same object.
/// A delegate made from a lambda equals only its own copies. Methods may take fewer arguments than the call gives.
template <class... Args>
class Delegate {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class Base, class Result, class... Taken>
    Delegate(T* target, Result (Base::*method)(Taken...)) : target(target) {
        static_assert(sizeof(method) <= sizeof(key));
        std::memcpy(key.data(), &method, sizeof(method));
        if constexpr (std::is_invocable_v<decltype(method), T*, Args...>) {
            call = [target, method](Args... args) { (target->*method)(std::forward<Args>(args)...); };
        } else {
            call = [target, method](Args...) { (target->*method)(); };
        }
    }

    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, Delegate> &&
             (std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>)) Delegate(F function) {
        static std::atomic<uint64_t> lastId = 0;
        key[0] = ++lastId;
        target = &lastId;
        if constexpr (std::is_invocable_v<F&, Args...>) {
            call = std::move(function);
        } else {
            call = [function = std::move(function)](Args...) mutable { function(); };
        }
    }

    void operator()(Args... args) const { call(std::forward<Args>(args)...); }
    explicit operator bool() const { return static_cast<bool>(call); }
    bool operator==(const Delegate& other) const { return target == other.target && key == other.key; }

    /// The object whose method this calls.
    const void* Target() const { return target; }

private:
    const void* target = nullptr;
    std::array<uint64_t, 2> key{};
    std::function<void(Args...)> call;
};

}  // namespace Orvane
