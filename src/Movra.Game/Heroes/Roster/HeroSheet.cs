namespace Movra.Game;

/// <summary>
/// A dialog that lies over the lower part of a hero's screen, which stays in view and plays what it is told to.
/// </summary>
public abstract class HeroSheet : HeroDialog
{
    protected HeroSheet() => modal = MODAL_TYPE.MODAL;

    /// <summary>1 has the hero's screen move its heading.</summary>
    protected virtual int CoverType => 0;

    /// <summary>Whether the hero's screen is free again when this one closes.</summary>
    protected virtual bool Uncovers => true;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Player.FireEvent(CommonEventName.Show_Hero_Part, JsonTree.Create("isShow", false, "type", CoverType));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.main_actor != null && Uncovers)
            Player.FireEvent(CommonEventName.Show_Hero_Part, JsonTree.Create("isShow", true));
    }

    /// <summary>Shows so many of the stars "1" to "5"; none is shown as one empty star.</summary>
    protected void SetStar(string row, int star)
    {
        foreach (var (index, sprite) in xChildren<Sprite>(xSubObject(row)).Index())
        {
            sprite.Object.SetActive(index < Math.Max(1, star));
            sprite.SetSpriteName(star > 0 ? "image_xingxing" : "image_xingxingdi");
        }
    }

    /// <summary>Tells of the legion skill that a star of a quality brings.</summary>
    protected void GetGrowUpInfo(int star, int quality, string heroId)
    {
        var skill = new LegionSkill(Row("hero", heroId), 5 * quality + star);
        SetText("UnlockSkillTip", NameValue("legion_tips1", skill.Name));
        SetText("SkillGrow", $"[FFE5C4]{skill.Description} [057000]{skill.Values.LastOrDefault()}[-]");
    }
}
