// Compile-time reflection: the names and references of a plain struct's fields. The struct must have no base with
// fields, no constructors, no C arrays (use std::array) and at most 64 fields. Slow to compile: include it in .cpp
// files only.
#pragma once
#include <cstddef>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

namespace fields {

struct Any {
    template <class T>
    operator T() const noexcept;
};

template <class T, std::size_t... I>
consteval bool Takes(std::index_sequence<I...>) {
    return requires {
        T{(static_cast<void>(I), Any{})...};
    };
}

// The number of fields: the most initialisers that T{...} accepts, found by binary search.
template <class T, std::size_t Low = 0, std::size_t High = 65>
consteval std::size_t Count() {
    if constexpr (High - Low == 1) {
        return Low;
    } else {
        constexpr auto middle = (Low + High) / 2;
        if constexpr (Takes<T>(std::make_index_sequence<middle>{})) {
            return Count<T, middle, High>();
        } else {
            return Count<T, Low, middle>();
        }
    }
}

// clang-format off
#define EIGHT(x) x##0, x##1, x##2, x##3, x##4, x##5, x##6, x##7
#define BIND(n, ...) else if constexpr (count == n) { auto& [__VA_ARGS__] = t; return std::tie(__VA_ARGS__); }
template <class T>
constexpr auto Tie(T& t) {
    constexpr auto count = Count<std::remove_const_t<T>>();
    if constexpr (count == 0) return std::tuple<>{};
    BIND(1, a0)
    BIND(2, a0, a1)
    BIND(3, a0, a1, a2)
    BIND(4, a0, a1, a2, a3)
    BIND(5, a0, a1, a2, a3, a4)
    BIND(6, a0, a1, a2, a3, a4, a5)
    BIND(7, a0, a1, a2, a3, a4, a5, a6)
    BIND(8, EIGHT(a))
    BIND(9, EIGHT(a), b0)
    BIND(10, EIGHT(a), b0, b1)
    BIND(11, EIGHT(a), b0, b1, b2)
    BIND(12, EIGHT(a), b0, b1, b2, b3)
    BIND(13, EIGHT(a), b0, b1, b2, b3, b4)
    BIND(14, EIGHT(a), b0, b1, b2, b3, b4, b5)
    BIND(15, EIGHT(a), b0, b1, b2, b3, b4, b5, b6)
    BIND(16, EIGHT(a), EIGHT(b))
    BIND(17, EIGHT(a), EIGHT(b), c0)
    BIND(18, EIGHT(a), EIGHT(b), c0, c1)
    BIND(19, EIGHT(a), EIGHT(b), c0, c1, c2)
    BIND(20, EIGHT(a), EIGHT(b), c0, c1, c2, c3)
    BIND(21, EIGHT(a), EIGHT(b), c0, c1, c2, c3, c4)
    BIND(22, EIGHT(a), EIGHT(b), c0, c1, c2, c3, c4, c5)
    BIND(23, EIGHT(a), EIGHT(b), c0, c1, c2, c3, c4, c5, c6)
    BIND(24, EIGHT(a), EIGHT(b), EIGHT(c))
    BIND(25, EIGHT(a), EIGHT(b), EIGHT(c), d0)
    BIND(26, EIGHT(a), EIGHT(b), EIGHT(c), d0, d1)
    BIND(27, EIGHT(a), EIGHT(b), EIGHT(c), d0, d1, d2)
    BIND(28, EIGHT(a), EIGHT(b), EIGHT(c), d0, d1, d2, d3)
    BIND(29, EIGHT(a), EIGHT(b), EIGHT(c), d0, d1, d2, d3, d4)
    BIND(30, EIGHT(a), EIGHT(b), EIGHT(c), d0, d1, d2, d3, d4, d5)
    BIND(31, EIGHT(a), EIGHT(b), EIGHT(c), d0, d1, d2, d3, d4, d5, d6)
    BIND(32, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d))
    BIND(33, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0)
    BIND(34, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0, e1)
    BIND(35, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0, e1, e2)
    BIND(36, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0, e1, e2, e3)
    BIND(37, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0, e1, e2, e3, e4)
    BIND(38, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0, e1, e2, e3, e4, e5)
    BIND(39, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), e0, e1, e2, e3, e4, e5, e6)
    BIND(40, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e))
    BIND(41, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0)
    BIND(42, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0, f1)
    BIND(43, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0, f1, f2)
    BIND(44, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0, f1, f2, f3)
    BIND(45, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0, f1, f2, f3, f4)
    BIND(46, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0, f1, f2, f3, f4, f5)
    BIND(47, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), f0, f1, f2, f3, f4, f5, f6)
    BIND(48, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f))
    BIND(49, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0)
    BIND(50, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0, g1)
    BIND(51, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0, g1, g2)
    BIND(52, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0, g1, g2, g3)
    BIND(53, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0, g1, g2, g3, g4)
    BIND(54, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0, g1, g2, g3, g4, g5)
    BIND(55, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), g0, g1, g2, g3, g4, g5, g6)
    BIND(56, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g))
    BIND(57, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0)
    BIND(58, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0, h1)
    BIND(59, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0, h1, h2)
    BIND(60, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0, h1, h2, h3)
    BIND(61, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0, h1, h2, h3, h4)
    BIND(62, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0, h1, h2, h3, h4, h5)
    BIND(63, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), h0, h1, h2, h3, h4, h5, h6)
    BIND(64, EIGHT(a), EIGHT(b), EIGHT(c), EIGHT(d), EIGHT(e), EIGHT(f), EIGHT(g), EIGHT(h))
}
#undef BIND
#undef EIGHT
// clang-format on

template <class T>
struct Holder {
    T value;
};
#ifdef __clang__
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wundefined-internal"
#pragma clang diagnostic ignored "-Wundefined-var-template"
#endif
template <class T>
extern const Holder<T> Undefined;  // never defined: the compiler prints its members' addresses with their names
template <class T>
struct Pointer {
    const T* p;
};
template <class T>
Pointer(const T*) -> Pointer<T>;
template <auto P>
consteval std::string_view Signature() {
    return __PRETTY_FUNCTION__;
}

template <class T, std::size_t I>
consteval std::string_view Name() {
    constexpr auto text = Signature<Pointer{&std::get<I>(Tie(Undefined<T>.value))}>();
    auto stop = text.rfind("; std::string_view");  // g++ lists the return type after the arguments
    auto end = text.find_last_not_of(")}]; ", (stop == text.npos ? text.size() : stop) - 1);
    auto begin = text.find_last_of(":.>&( ", end) + 1;
    return text.substr(begin, end - begin + 1);
}
#ifdef __clang__
#pragma clang diagnostic pop
#endif

// Calls f(name, field) for every field, in declaration order.
template <class T, class F>
void Each(T& t, F&& f) {
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        (f(Name<std::remove_const_t<T>, I>(), std::get<I>(Tie(t))), ...);
    }
    (std::make_index_sequence<Count<std::remove_const_t<T>>()>{});
}

}  // namespace fields
