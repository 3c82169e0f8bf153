/*
 * Builds poses and joins them, the inner one acting first. Depth stays in the rows until a pose is
 * flattened: quarter turns about x in a part and its parent make a half turn, which mirrors y,
 * while flattening each first would leave no height.
 */
#include "framework/animation/studio/ss5/Pose.h"

#include <cmath>

namespace gorvanThirdParty::SpriteStudio::ss5 {

Pose Pose::operator*(const Pose& inner) const
{
    Pose product;
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            product.rows[row][column] = 0;
            for (size_t i = 0; i < 3; ++i)
                product.rows[row][column] += rows[row][i] * inner.rows[i][column];
        }
    }
    // Scaling by 2 after a move by 10 puts the place at 20; the other way round it stays at 10.
    product.place = flat().apply(inner.place);
    return product;
}

Pose Pose::moved(engine::Point place)
{
    Pose pose;
    pose.place = place;
    return pose;
}

Pose Pose::scaled(float x, float y)
{
    Pose pose;
    pose.rows[0][0] = x;
    pose.rows[1][1] = y;
    return pose;
}

Pose Pose::turned(float x, float y, float z)
{
    const auto cosine = [](float degrees) { return std::cos(engine::radians(degrees)); };
    const auto sine = [](float degrees) { return std::sin(engine::radians(degrees)); };
    const Pose aboutX{{{{1, 0, 0}, {0, cosine(x), -sine(x)}, {0, sine(x), cosine(x)}}}, {}};
    const Pose aboutY{{{{cosine(y), 0, sine(y)}, {0, 1, 0}, {-sine(y), 0, cosine(y)}}}, {}};
    const Pose aboutZ{{{{cosine(z), -sine(z), 0}, {sine(z), cosine(z), 0}, {0, 0, 1}}}, {}};
    // Turns about z first, then y, then x; another order gives another pose.
    return aboutX * aboutY * aboutZ;
}

} // namespace gorvanThirdParty::SpriteStudio::ss5
