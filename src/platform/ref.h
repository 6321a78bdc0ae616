#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

namespace Orvane {

class RefCounted;

namespace detail {
/// What weak references share of an object: outlives it, and says that it is gone.
struct WeakAnchor {
    RefCounted* object;
    uint32_t refs;
};
}  // namespace detail

/// Base of everything held by Ref. Main thread only.
class RefCounted {
public:
    RefCounted() = default;
    RefCounted(const RefCounted&) = delete;
    RefCounted& operator=(const RefCounted&) = delete;

    /// False once the object has been disposed or destroyed while others still hold it. Calls on it do nothing then.
    virtual bool IsAlive() const { return true; }

    void Retain() const { ++refs; }
    void Release() const {
        if (--refs == 0) delete this;
    }

protected:
    virtual ~RefCounted() {
        if (!anchor) return;
        anchor->object = nullptr;
        if (--anchor->refs == 0) delete anchor;
    }

private:
    template <class T>
    friend class WeakRef;

    mutable uint32_t refs = 0;
    mutable detail::WeakAnchor* anchor = nullptr;
};

/// A strong reference. The object lives as long as any Ref to it.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object) { Hold(); }
    Ref(const Ref& other) : object(other.object) { Hold(); }
    Ref(Ref&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : object(other.Get()) { Hold(); }
    ~Ref() {
        if (object) object->RefCounted::Release();  // T may have a Release of its own
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object, other.object);
        return *this;
    }

    T* Get() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }
    explicit operator bool() const { return object != nullptr; }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return object == other.Get();
    }
    bool operator==(const T* other) const { return object == other; }
    bool operator==(std::nullptr_t) const { return object == nullptr; }

private:
    void Hold() {
        if (object) object->RefCounted::Retain();
    }

    T* object = nullptr;
};

template <class T, class... Args>
Ref<T> MakeRef(Args&&... args) {
    return Ref<T>(new T(std::forward<Args>(args)...));
}

/// Knows an object without keeping it. Get gives none once the object is gone or no longer alive.
template <class T>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(T* object) {
        if (!object) return;
        const RefCounted* counted = object;
        if (!counted->anchor) counted->anchor = new detail::WeakAnchor{const_cast<RefCounted*>(counted), 1};
        anchor = counted->anchor;
        ++anchor->refs;
    }
    WeakRef(const Ref<T>& object) : WeakRef(object.Get()) {}
    WeakRef(const WeakRef& other) : anchor(other.anchor) {
        if (anchor) ++anchor->refs;
    }
    WeakRef(WeakRef&& other) noexcept : anchor(std::exchange(other.anchor, nullptr)) {}
    ~WeakRef() {
        if (anchor && --anchor->refs == 0) delete anchor;
    }
    WeakRef& operator=(WeakRef other) noexcept {
        std::swap(anchor, other.anchor);
        return *this;
    }

    T* Get() const {
        RefCounted* object = anchor ? anchor->object : nullptr;
        return object && object->IsAlive() ? static_cast<T*>(object) : nullptr;
    }
    explicit operator bool() const { return Get() != nullptr; }
    /// True when it was given an object, whether or not that still lives.
    bool WasSet() const { return anchor != nullptr; }

private:
    detail::WeakAnchor* anchor = nullptr;
};

}  // namespace Orvane
