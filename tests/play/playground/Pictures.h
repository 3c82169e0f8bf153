#pragma once

/// Paints the playground's pictures and puts them under their names: "coin.png", "button.png",
/// "button_pressed.png", "panel.png".
void paintPictures();
