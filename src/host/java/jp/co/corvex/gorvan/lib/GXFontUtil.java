package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Window;

/** Measures texts before they are drawn. */
public final class GXFontUtil {
    private GXFontUtil() {}

    /** Size in pixels, and the number of characters. */
    public static final class TextProperty {
        int m_width;
        int m_height;
        int m_stringLength;
    }

    /** A limit above 0 wraps the text at that width. */
    public static TextProperty getDrawSize(String text, String font, float size, float limit) {
        int[] drawn = Window.current().measure(text, font, size, limit);
        TextProperty property = new TextProperty();
        property.m_width = drawn[0];
        property.m_height = drawn[1];
        property.m_stringLength = text.codePointCount(0, text.length());
        return property;
    }
}
