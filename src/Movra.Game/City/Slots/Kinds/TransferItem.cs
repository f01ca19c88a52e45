namespace Movra.Game;

/// <summary>
/// The entrance to the campaign. While the player is away, the loot that his heroes find piles up in front of it.
/// </summary>
[UsesTemplate("signs/MiJings")]
public sealed class TransferItem : SceneItem
{
    private const int MaxMinutes = 360;
    private const int MaxPiles = 30;
    private const float InnerRadius = 75;
    private const float OuterRadius = 100;

    /// <summary>
    /// Returns the index of the last loot pile to add after the player was away for the given number of seconds; -1 to
    /// remove all piles.
    /// </summary>
    public static int GetLastPileIndex(int seconds) => Math.Min(seconds / 60, MaxMinutes) switch
    {
        <= 2 => -1,
        < 6 => 0,
        < 41 => 10,
        var minutes => 10 + (minutes - 10) / 30,
    };

    /// <summary>Returns a random position for a loot pile, in the lower half of a ring.</summary>
    public static Vector2 GetMiJingLocalPosition()
    {
        var x = GlobalManager.random.Next((int)-OuterRadius, (int)OuterRadius);
        var outer = (int)MathF.Sqrt(OuterRadius * OuterRadius - x * x);
        var inner = Math.Abs(x) < InnerRadius ? (int)MathF.Sqrt(InnerRadius * InnerRadius - x * x) : -1;
        return new Vector2(x, GlobalManager.random.Next(-outer, -inner));
    }

    /// <summary>Opens the campaign.</summary>
    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (!CheckUnlocked("BARRIERALL") || Player.GetMainlineController().GetLatestChapter() is null)
            return;
        UIMain.RunBehindClouds(static () =>
        {
            WeakGuideManager._guideHero = new JsonTree();
            UIFunctionButton.Open("BARRIERALL");
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnData("dungeonView");
        RefreshOnRedPoints("BARRIERALL");
    }

    protected override void ShowTips()
    {
        var secondsAway = IsBuilt ? Math.Max(0, Now - Player.Need<GuaJiController>().hangUpTime) : 0;
        var lastIndex = GetLastPileIndex(secondsAway);
        ShowTip("tip",
            lastIndex >= 0 && secondsAway >= ConfigManager.GetConfig("kelda_rule")?.GetInt("limit_time_on")
                ? "coin"
                : null, OnClick);
        if (lastIndex < 0)
            ui_target?.Find("MiJings")?.Need("piles").DestroyAllChildren();
        else if (GetOrCreateSign("MiJings", "pos_focus_building")?.Find("piles") is { ChildCount: < MaxPiles } pileRoot)
            AddPiles(pileRoot, Math.Min(lastIndex, MaxPiles - pileRoot.ChildCount));
    }

    private static void AddPiles(SceneObject pileRoot, int lastIndex)
    {
        for (var i = 0; i <= lastIndex; i++)
        {
            var pile = GlobalManager.CreateTemplate(pileRoot, "signs/MiJing")!;
            (pile.Name, pile.Layer) = ("MiJing" + i, pileRoot.Layer);
            pile.Transform.LocalPosition = new Vector3(GetMiJingLocalPosition(), 0);
        }
    }
}
