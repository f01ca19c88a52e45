namespace Movra.Game;

/// <summary>Where the campaign sets out. What the heroes find while the player is away piles up before it.</summary>
[FillsTemplate("signs/MiJings")]
public sealed class TransferItem : SceneItem
{
    private const int MaxMinutes = 360;
    private const int MaxPiles = 30;
    private const float InnerRadius = 75;
    private const float OuterRadius = 100;

    /// <summary>How many piles an update adds after so many seconds away; -1 takes them all away.</summary>
    public static int PilesFor(int seconds) => Math.Min(seconds / 60, MaxMinutes) switch
    {
        <= 2 => -1,
        < 6 => 0,
        < 41 => 10,
        var minutes => 10 + (minutes - 10) / 30,
    };

    /// <summary>A place in the lower half of a ring.</summary>
    public static Vector2 GetMiJingLocalPosition()
    {
        var x = GlobalManager.random.Next((int)-OuterRadius, (int)OuterRadius);
        var outer = (int)MathF.Sqrt(OuterRadius * OuterRadius - x * x);
        var inner = Math.Abs(x) < InnerRadius ? (int)MathF.Sqrt(InnerRadius * InnerRadius - x * x) : -1;
        return new Vector2(x, GlobalManager.random.Next(-outer, -inner));
    }

    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (!MayEnter("BARRIERALL") || Player.GetMainlineController().GetLatestChapter() is null)
            return;
        UIMain.BehindClouds(static () =>
        {
            WeakGuideManager._guideHero = new JsonTree();
            UIFunctionButton.Open("BARRIERALL");
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        FollowData("dungeonView");
        RefreshOnRedPoints("BARRIERALL");
    }

    protected override void ShowTips()
    {
        var idle = IsBuilt ? Math.Max(0, Now - Player.Need<GuaJiController>().hangUpTime) : 0;
        var count = PilesFor(idle);
        ShowTip("tip",
            count >= 0 && idle >= ConfigManager.GetConfig("kelda_rule")?.GetInt("limit_time_on")
                ? "coin"
                : null, OnClick);
        if (count < 0)
            ui_target?.Find("MiJings")?.Need("piles").DestroyAllChildren();
        else if (Sign("MiJings", "pos_focus_building")?.Find("piles") is { ChildCount: < MaxPiles } root)
            AddMiJing(root, Math.Min(count, MaxPiles - root.ChildCount));
    }

    private static void AddMiJing(SceneObject root, int last)
    {
        for (var i = 0; i <= last; i++)
        {
            var pile = GlobalManager.CreateTemplate(root, "signs/MiJing")!;
            (pile.Name, pile.Layer) = ("MiJing" + i, root.Layer);
            pile.Transform.LocalPosition = new Vector3(GetMiJingLocalPosition(), 0);
        }
    }
}
