namespace Movra.Game;

/// <summary>The result screen after a defeat, with suggestions for growing stronger.</summary>
public class UILevelCombatFail : ResultScreen
{
    public const string Screen = "LevelCombatFailUI";
    private const int LastGuidedLevel = 28;

    private static readonly string[] s_guideHeroes = ["H1", "H16", "H21"];

    private static readonly Advice[] s_advice =
    [
        new("military", "prop_study", "task_desc_MQ_73"),
        new("equip", "prop_anvil", "equ_upgrade_tips1"),
        new("formation", "prop_target", "word_AdjustLineup"),
    ];

    private static int s_nextGuideHeroIndex;

    public static void Show(JsonTree data) => UIMgr.instance.ShowUI(Screen, data);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UIMgr.instance.PlaySound("sound/Battle_Lose", SoundVolumeSetting);
        var isGuided = Campaign.GetLastLevelSort() <= LastGuidedLevel;
        var canLevel = !isGuided && Campaign.teamCacheForGuaji.GetKeys().Select(Heroes.GetHeroByID)
            .Any(hero => hero is not null && Heroes.HeroCanUpLV(hero, false));
        Advice[] shown =
            [.. s_advice.Where(static advice =>
                advice.Key != "equip" || Campaign.s_cur_chapter is not ("CP1" or "CP2"))];
        xWidget<XList>("GrowList").Refill(shown, (row, advice) =>
        {
            row.GetWidget<Sprite>("Icon").SetSpriteName(advice.IconSprite);
            row.GetWidget<Label>("Name").SetTextKey(advice.NameKey);
            row.Need("Goto").SetActive(canLevel);
            row.SetListener(isGuided ? CloseUI : advice.Key == "formation" ? RetureFormationView : RetureHeroListView);
        });
        if (!isGuided)
            return;
        ChooseGuideHero();
        ArrowManager.ShowArrowAtObj(FindChild("Close"), ArrowDirection.TOP, "", 0, null);
    }

    public void RetureHeroListView() => LeaveAndOpen(UIAllHeroList.Show);

    public void RetureFormationView()
    {
        // Opens the screen of the level that was lost if the fight started there. The team screen that was opened last
        // belongs to another battle then.
        var level = MainlineBattleMgr.instance.levelInfo.GetString("level_id");
        if (GlobalManager.instance.currentState?.name == "mainline"
            && (level != Campaign.GetLatestLevel() || UIDupTeam.lastParams is null))
            LeaveAndOpen(() => UILevelInfo.Show("", level));
        else if (GlobalManager.instance.currentState?.name is "mainline" or "arena" && UIDupTeam.lastParams is { } last)
            LeaveAndOpen(() => UIMgr.instance.ShowUI(UIDupTeam.Screen, last, true));
        else
            RetureCity();
    }

    private static void ChooseGuideHero()
    {
        var next = s_guideHeroes[s_nextGuideHeroIndex++ % s_guideHeroes.Length];
        if (s_guideHeroes.Prepend(next).FirstOrDefault(Heroes.IsOwnHero) is { } hero)
            WeakGuideManager._guideHero = JsonTree.Create("heroId", hero, "type", "Upgrade");
    }

    private sealed record Advice(string Key, string IconSprite, string NameKey);
}
