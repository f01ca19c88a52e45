namespace Movra.Game;

/// <summary>
/// Base of the dialogs that cover only the lower part of a hero's screen. That screen stays visible, and plays
/// animations for the dialog.
/// </summary>
public abstract class HeroSheet : HeroDialog
{
    protected HeroSheet() => modal = MODAL_TYPE.MODAL;

    /// <summary>
    /// The position of the header in the hero's screen while this dialog is open: 0 for the top, 1 for a little lower.
    /// </summary>
    protected virtual int HeaderPosition => 0;

    /// <summary>Whether the hero's screen shows its buttons again when this dialog closes.</summary>
    protected virtual bool UncoversHeroScreen => true;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Player.FireEvent(CommonEventName.Show_Hero_Part, JsonTree.Create("isShow", false, "type", HeaderPosition));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.main_actor != null && UncoversHeroScreen)
            Player.FireEvent(CommonEventName.Show_Hero_Part, JsonTree.Create("isShow", true));
    }

    /// <summary>Shows as many stars as the hero has. For 0, shows one empty star.</summary>
    protected void SetStar(string starRowName, int star)
    {
        foreach (var (index, sprite) in xChildren<Sprite>(xSubObject(starRowName)).Index())
        {
            sprite.Object.SetActive(index < Math.Max(1, star));
            sprite.SetSpriteName(star > 0 ? "image_xingxing" : "image_xingxingdi");
        }
    }

    /// <summary>Shows the legion skill that a hero unlocks with the given star at the given quality.</summary>
    protected void GetGrowUpInfo(int star, int quality, string heroId)
    {
        var skill = new LegionSkill(Row("hero", heroId), 5 * quality + star);
        SetText("UnlockSkillTip", NameValue("legion_tips1", skill.Name));
        SetText("SkillGrow", $"[FFE5C4]{skill.Description} [057000]{skill.Values.LastOrDefault()}[-]");
    }
}
