#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <cstring>
#include <functional>
#include <type_traits>

namespace Orvane {

/// Something to call, that can be compared: two delegates are equal when they name the same method of the same object.
/// A delegate made from a lambda equals only its own copies. Methods may take the call's arguments or none.
template <class... Args>
class Delegate {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class Base, class Result, class... Taken>
    Delegate(T* object, Result (Base::*method)(Taken...)) : target(static_cast<Base*>(object)) {
        using Method = Result (Base::*)(Taken...);
        static_assert(sizeof(Method) <= sizeof(key));
        std::memcpy(key.data(), &method, sizeof(Method));
        invoke = [](const Delegate& self, Args... args) {
            Method method;
            std::memcpy(&method, self.key.data(), sizeof(Method));
            Base& object = *static_cast<Base*>(self.target);
            if constexpr (std::is_invocable_v<Method, Base&, Args...>) {
                (object.*method)(std::forward<Args>(args)...);
            } else {
                (object.*method)();
            }
        };
    }

    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, Delegate> && (std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>))
        Delegate(F function) {
        static std::atomic<uint64_t> lastId = 0;
        *this = Delegate(&lastId, ++lastId, std::move(function));
    }

    /// Equal to every other delegate that was made with the same target and mark, whatever each of them calls.
    template <class F>
    Delegate(void* target, uint64_t mark, F function) : target(target), key{mark} {
        if constexpr (std::is_invocable_v<F&, Args...>) {
            call = std::move(function);
        } else {
            call = [function = std::move(function)](Args...) mutable { function(); };
        }
    }

    void operator()(Args... args) const {
        if (invoke) {
            invoke(*this, std::forward<Args>(args)...);
        } else if (call) {
            call(std::forward<Args>(args)...);
        }
    }
    explicit operator bool() const { return invoke || call; }
    /// What it was made for, whichever of its methods it calls.
    const void* Target() const { return target; }
    bool operator==(const Delegate& other) const { return target == other.target && key == other.key; }

private:
    void* target = nullptr;
    std::array<uint64_t, 2> key{};
    void (*invoke)(const Delegate&, Args...) = nullptr;  ///< for methods
    std::function<void(Args...)> call;                   ///< for everything else
};

}  // namespace Orvane
