namespace Movra.Game;

/// <summary>Shows what a hero has gained by a new military rank.</summary>
public class UIHeroMilitaryRankUpgrade : HeroDialog
{
    private const string ConfirmClickRect = "btn_quickLvUp_confirm";

    /// <param name="oldHero">The hero's stored data from before the promotion.</param>
    public static void Show(string heroId, int curMilitaryLv, JsonTree oldHero) => UIMgr.instance.ShowUI(
        "HeroMilitaryRankUpgradeUI",
        JsonTree.Create("heroId", heroId, "curMilitaryLv", curMilitaryLv, "oldHero", oldHero));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        RefreshHero();
    }

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.AddClickRect(ConfirmClickRect, xSubObject("SureBtn"));
        OnTap("SureBtn", CloseUI);
    }

    protected override void Draw()
    {
        var (rank, old) = (Args.GetInt("curMilitaryLv"), Args.GetSubJsonTree("oldHero")!);
        var hero = Heroes.GetHeroByID(Args.GetString("heroId")) ?? [];
        xWidget<XModelPreviewer>("heroMode").PreviewModel(hero.GetString("res_path"), 0.8f, "");
        SetText("LastMilitaryRank", rank > 1 ? Text("rank_name_RK" + (rank - 1)) : "");
        SetText("CurMilitaryRank", Text("rank_name_RK" + rank));
        ShowPower(old.GetInt("sword"), hero.GetInt("sword"));
        ShowChanges("MidInfo/list", CompareAttributes(HeroController.GetHeroProp(old), hero, onlyChanged: false));
        SetText("SoldierDesc", $"[A45D1D]{Text("army_limit")} {Green}+{Soldiers(rank) - Soldiers(rank - 1)}[-]");

        var skillNumber = Enumerable.Range(1, 4)
            .LastOrDefault(n => Row("skill_hero_unlock", "sk" + n).GetInt("need_rank") == rank);
        SetActive("ItemWidget", skillNumber > 0);
        if (skillNumber > 0)
        {
            var skill = Row("skill", hero.GetString("sk" + skillNumber));
            xWidget<XZubViewBox>("ItemWidget/vb").SetHeroSkill(skill, 0, true);
            SetText("SkillName", Text(skill.GetString("name")));
            SetText("SkillDesc", Text(skill.GetString("desc")));
        }
        TriggerGuide("RegisteredControl", ConfirmClickRect);

        static int Soldiers(int rank) => Row("hero_military_quality", $"{rank}").GetInt("extra_soldier_num");
    }
}
