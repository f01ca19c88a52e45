/*
 * Fills an item box with icon, quality background and stars, finding the icon and stars by child
 * name. SetItem starts from Clear, which also resets the click listener and the stars, so call
 * SetStar and SetListener after it.
 */
namespace Movra.Game;

/// <summary>The game's usual box for an item.</summary>
public class XZubViewBox : XUIBehaviour
{
    private static readonly string[] s_itemQualityBg =
        ["image_80_hui", "image_80_hui", "image_80_lv", "image_80_lan", "image_80_zi", "image_80_huang", "image_80_hong", "image_80_zi"];

    /// <summary>A click tells about the item.</summary>
    public bool showTip { get; set; } = true;

    /// <summary>Empties the box.</summary>
    public virtual void Clear()
    {
        xSubObject("Icon")?.SetActive(false);
        Object.SetListener(null);
        SetBgSpriteByQuality(0);
        SetStar(0);
    }

    public void SetItem(JsonTree item, bool needMask, bool needClear)
    {
        Clear();
        xSubObject("Icon")?.SetActive(true);
        xWidget<Sprite>("Icon").SetSpriteName(item.GetString("iconName"));
        SetBgSpriteByQuality(item.GetInt("quality"));
    }

    public void SetBgSpriteByQuality(int quality)
    {
        // Clamping keeps the index within the eight backgrounds: -1 takes the first, and 9 takes
        // the last, at index 7.
        var sprite = s_itemQualityBg[Math.Clamp(quality, 0, s_itemQualityBg.Length - 1)];
        if (Object.GetComponent<Button>() is { } button)
            button.SetButtonSpriteName(sprite);
        else
            Object.GetComponent<Sprite>().SetSpriteName(sprite);
    }

    public void SetStar(int star)
    {
        if (xSubObject("Star") is not { } stars)
            return;
        stars.SetActive(star > 0);
        // At zero the stars are only hidden; otherwise Resize makes or destroys just the
        // difference, so going from 3 to 5 adds two.
        if (star > 0)
            stars.GetComponent<XList>()?.Resize(star);
    }

    public void SetListener(JsonTree userdata, UIEventCallback cb) => Object.SetListener(() => cb(userdata));
}
