/*
 * Sets the portrait itself and leaves level, stars, soldier type and lord icons to ShowDetails in
 * the base class; without a hero it stops early.
 */
namespace Movra.Game;

/// <summary>A simpler hero portrait, without frame and mask. The template is "herohead2".</summary>
public class XHeroHead2 : XHeroHeadBase
{
    public Sprite? Icon => field ??= FindWidget<Sprite>("heroIcon");

    /// <inheritdoc cref="XHeroHead.SetHead"/>
    public void SetHead(
        JsonTree? hero, bool isUnlock = true, bool show_lord = false, string? lord_hid = "",
        bool show_lord_state = false, bool show_march = true)
    {
        Icon?.Object.SetActive(hero is not null);
        if (hero is null)
        {
            LvBg?.SetActive(false);
            return;
        }
        Icon.SetSpriteName(hero.GetString("icon"));
        Icon.SetGrey(!isUnlock);
        var isLord = IsLord(hero, lord_hid);
        // The lord's state wins over marching here, whereas XHeroHead prefers the marching icon. A
        // marching lord's hero therefore shows stateIcon when show_lord_state is set.
        var stateIcon = show_lord_state && isLord
            ? MainActorCtrl!.stateIcon
            : show_march && hero.GetInt("march") == 1 ? MarchingIcon : "";
        ShowDetails(hero, isUnlock, Localization.Get("Lv_tips") + hero.GetInt("lv"), show_lord && isLord, stateIcon);
    }
}
