#pragma once

#include <algorithm>
#include <cstdint>

namespace engine {

/// Lengths are points; y counts upward.
struct Point {
    float x = 0;
    float y = 0;

    constexpr Point operator+(Point b) const { return {x + b.x, y + b.y}; }
    constexpr Point operator-(Point b) const { return {x - b.x, y - b.y}; }
    constexpr Point operator-() const { return {-x, -y}; }
    constexpr Point operator*(float f) const { return {x * f, y * f}; }
    constexpr Point operator/(float f) const { return {x / f, y / f}; }
    constexpr Point& operator+=(Point b) { return *this = *this + b; }
    constexpr Point& operator-=(Point b) { return *this = *this - b; }
    constexpr bool operator==(const Point&) const = default;

    float length() const;
};

float distance(Point a, Point b);
/// From `a` at 0 to exactly `b` at 1, and beyond them.
template <class T>
constexpr T between(T a, T b, float part)
{
    return part == 1 ? b : a + (b - a) * part;
}

struct Size {
    float width = 0;
    float height = 0;

    constexpr Size operator*(float f) const { return {width * f, height * f}; }
    constexpr Size operator/(float f) const { return {width / f, height / f}; }
    constexpr bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    constexpr Rect(Point corner, Size size) : Rect(corner.x, corner.y, size.width, size.height) {}

    constexpr Point corner() const { return {x, y}; }
    constexpr Size size() const { return {width, height}; }
    constexpr Point centre() const { return {x + width / 2, y + height / 2}; }
    constexpr float right() const { return x + width; }
    constexpr float top() const { return y + height; }
    constexpr bool empty() const { return width <= 0 || height <= 0; }

    /// Points on the edge count as inside.
    constexpr bool contains(Point p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    constexpr bool touches(const Rect& b) const
    {
        return x <= b.right() && b.x <= right() && y <= b.top() && b.y <= top();
    }
    /// The common part; empty, with size 0, when there's none.
    constexpr Rect cut(const Rect& b) const
    {
        const float left = std::max(x, b.x);
        const float below = std::max(y, b.y);
        return {left, below, std::max(0.0f, std::min(right(), b.right()) - left),
                std::max(0.0f, std::min(top(), b.top()) - below)};
    }
    /// The smallest rectangle around both.
    constexpr Rect joined(const Rect& b) const
    {
        const float left = std::min(x, b.x);
        const float below = std::min(y, b.y);
        return {left, below, std::max(right(), b.right()) - left, std::max(top(), b.top()) - below};
    }
    constexpr bool operator==(const Rect&) const = default;
};

/// Red, green and blue from 0 to 255; what lies beyond is cut off.
struct Colour {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;

    constexpr Colour() = default;
    constexpr Colour(int red, int green, int blue) : r(channel(red)), g(channel(green)), b(channel(blue)) {}
    constexpr bool operator==(const Colour&) const = default;

    static constexpr uint8_t channel(int value) { return static_cast<uint8_t>(std::clamp(value, 0, 255)); }
};
inline constexpr Colour kWhite{255, 255, 255};
inline constexpr Colour kBlack{0, 0, 0};

/// How points of one space lie in another: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1;
    float b = 0;
    float c = 0;
    float d = 1;
    float tx = 0;
    float ty = 0;

    /// `(outer * inner).apply(p)` is `outer.apply(inner.apply(p))`.
    constexpr Transform operator*(const Transform& inner) const
    {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    constexpr Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The box around the rectangle's four corners.
    Rect apply(const Rect& rect) const;
    /// The way back. A flattened space (scale 0) has none: every point then goes to (0, 0).
    Transform inverse() const;
    constexpr bool operator==(const Transform&) const = default;
};

inline constexpr float kPi = 3.14159265358979f;
constexpr float radians(float degrees)
{
    return degrees * kPi / 180;
}
constexpr float degrees(float radians)
{
    return radians * 180 / kPi;
}

} // namespace engine
