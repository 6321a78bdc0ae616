#pragma once

namespace Orvane {

/// Names the public fields of a content kind, as its files spell them: FIELDS(autoDestroyTime, layer) inside the class.
/// A kind that builds on another one with fields of its own says FIELDS_AFTER(Base, ...).
#define FIELDS(...) \
    template <class Visit> \
    void EachField(Visit&& visit) { \
        __VA_OPT__(FIELDS_EXPAND(FIELDS_NEXT(__VA_ARGS__)))(void) visit; \
    }
#define FIELDS_AFTER(Base, ...) \
    template <class Visit> \
    void EachField(Visit&& visit) { \
        Base::EachField(visit); \
        __VA_OPT__(FIELDS_EXPAND(FIELDS_NEXT(__VA_ARGS__))) \
    }

// Walks an argument list of up to 80 names.
#define FIELDS_PARENS ()
#define FIELDS_EXPAND(...) FIELDS_EXPAND3(FIELDS_EXPAND3(FIELDS_EXPAND3(FIELDS_EXPAND3(__VA_ARGS__))))
#define FIELDS_EXPAND3(...) FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(__VA_ARGS__))))
#define FIELDS_EXPAND2(...) FIELDS_EXPAND1(FIELDS_EXPAND1(FIELDS_EXPAND1(FIELDS_EXPAND1(__VA_ARGS__))))
#define FIELDS_EXPAND1(...) __VA_ARGS__
#define FIELDS_NEXT(name, ...) \
    visit(#name, name); \
    __VA_OPT__(FIELDS_AGAIN FIELDS_PARENS(__VA_ARGS__))
#define FIELDS_AGAIN() FIELDS_NEXT

}  // namespace Orvane
