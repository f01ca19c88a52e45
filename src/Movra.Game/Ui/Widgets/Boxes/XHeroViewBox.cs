/*
 * Fills a portrait from a hero's configuration and switches it between colour and grey. Children
 * are looked up on each access, and those a template lacks are mostly skipped. Call SetIconGray
 * after SetHero or SetIcon, because the grey picture is drawn from the sprite that the icon has at
 * that moment.
 */
namespace Movra.Game;

/// <summary>A hero's portrait with the level, in colour or grey.</summary>
public class XHeroViewBox : XUIBehaviour
{
    public SceneObject? icon => FindChild("Icon");

    /// <summary>
    /// The picture that replaces the icon while the portrait is grey. Without this child, the icon itself turns grey.
    /// </summary>
    public SceneObject? icon_gray => FindChild("icon_gray");

    public SceneObject? border => FindChild("Border");

    public SceneObject? lbl_level => FindChild("level");

    public void SetHero(string heroID) => SetHero(ConfigManager.GetConfig("object", heroID));

    public void SetHero(JsonTree? hero)
    {
        if (hero is null)
        {
            // An unknown id ends up here too. The error is logged and the portrait keeps its
            // previous content.
            GlobalManager.LogException(new ArgumentNullException(nameof(hero), "There is no such hero."), null,
                true, false);
            return;
        }
        SetIcon(hero.GetString("icon"));
        lbl_level?.SetActive(true);
        if (lbl_level?.GetComponent<Label>() is { } label)
            label.Text = "Lv " + hero.GetString("level");
        border?.SetActive(true);
    }

    public void SetIcon(string spriteName)
    {
        icon?.SetActive(true);
        icon?.GetComponent<Sprite>().SetSpriteName(spriteName);
    }

    public void SetIconGray(bool isGray)
    {
        // A sprite without a texture can't be turned grey, but restoring the colours still goes
        // ahead.
        if (icon?.GetComponent<Sprite>() is not { } sprite || (isGray && sprite.MainTexture is null))
            return;
        if (icon_gray?.GetComponent<Picture>() is not { } grayPicture)
        {
            sprite.Grey = isGray;
            sprite.Object.SetActive(true);
            return;
        }
        // If the atlas isn't found, the grey picture keeps what it showed before, and the swap
        // below still happens.
        if (isGray && XStyleMgr.instance.GetAtlas(sprite.Image) is { } atlas)
            grayPicture.ShowSprite(atlas, sprite.Image);
        grayPicture.Grey = isGray;
        grayPicture.Object.SetActive(isGray);
        // Exactly one of the two objects is active after this.
        sprite.Object.SetActive(!isGray);
    }

    /// <summary>Does nothing, because portraits don't react to clicks.</summary>
    public void SetListener(JsonTree userdata, UIEventCallback cb)
    {
    }

    public void Clear()
    {
        lbl_level?.SetActive(false);
        border?.SetActive(false);
        icon?.SetActive(false);
        icon_gray?.SetActive(false);
    }
}
