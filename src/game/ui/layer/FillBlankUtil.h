#pragma once

#include <string>

/// The pictures beside the design area, in windows of another shape.
class FillBlankUtil {
public:
    enum kFillBlankBeltType {
        kOrnament = 0, ///< the main screens
        kBlack = 1,
        kPlain = 2,
    };

    /// Once, at the game's start.
    static void initialize();
    /// Shown with the next picture.
    static void setFiles(const std::string& top, const std::string& bottom, const std::string& left,
                         const std::string& right);
    static void changeBelt(kFillBlankBeltType type);
};
