namespace Movra.Game;

/// <summary>Reads the record of a rally from the point of view of one side.</summary>
/// <param name="IsAttack">True for the attacking side. False for the defending side, where the participants are
/// reinforcements.</param>
public readonly record struct RallyRecord(JsonTree Tree, bool IsAttack)
{
    public string Id => Tree.GetString("massId");

    /// <summary>The lord who started the rally and leads it.</summary>
    public JsonTree Publisher => Tree.SubTree("publisher");

    public JsonTree Target => Tree.SubTree("beAttack");

    public List<JsonTree> Participants => Tree.GetSubJsonTreeList("participant");

    public bool IsMarching => Publisher.GetInt("isGo") != 0;

    public int EndTime => Publisher.GetInt("endTime");

    public int Capacity => (IsAttack ? Publisher : Target).GetInt("total");

    public int SoldierCount =>
        Participants.Sum(static member => member.GetInt("sum")) + (IsAttack ? Publisher.GetInt("sum") : 0);

    public bool IsAgainstLair => Target.ContainsKey("bossId");

    /// <summary>The target's row in "union_build", or null if the target isn't an alliance building.</summary>
    public JsonTree? Building =>
        IsAgainstLair || Target.GetString("wonder") != "" || !Target.ContainsKey("buildId")
            ? null
            : GetTargetRow("union_build", "buildId");

    public (string Name, string Icon) LeaderNameAndIcon => GetNameAndIcon(Publisher);

    public (string Name, string Icon) TargetNameAndIcon
    {
        get
        {
            if (IsAgainstLair && GetTargetRow("kelda_lair", "bossId").GetString("hero_head") is var head)
                return ($"{Localization.Get(Target.GetString("bossId"))} Lv:{Target.GetInt("bossLv")}",
                    ConfigManager.Row("hero", head).GetString("icon", head));
            if (Target.GetString("wonder") is { Length: > 0 } wonder)
                return (Wonders.GetName(wonder), Wonders.Row(wonder).GetString("pic_key"));
            return Building is { } row
                ? (XMapItem.WithAllianceTag(Target.GetString("SgName"), Localization.Get(row.GetString("id_key"))),
                    row.GetString("icon"))
                : GetNameAndIcon(Target);
        }
    }

    /// <summary>Shows the time until the rally sets off or arrives, in the template part "rallybar".</summary>
    public void StartCountdownBar(SceneObject bar, StdCallbackFunc ended)
    {
        var left = EndTime - TimeMgr.instance.GetTimeStamp();
        var countdown = bar.GetWidget<XCountdown>("countdown");
        var duration = IsMarching ? EndTime - Publisher.GetInt("startTime") : Publisher.GetInt("lastTime");
        bar.GetWidget<Sprite>("Foreground").SetSpriteName(IsMarching ? "bar_red" : "bar_green");
        bar.SetText("Tip", Localization.Get(IsMarching ? "Maincity_72" : "Maincity_1_95"));
        bar.Need<XProgressSlideBar>().StartProgress(Math.Max(0, left), Math.Max(1, Math.Max(left, duration)), false);
        countdown.StartCountdown(Math.Max(0, left), left > 0 ? ended : null);
    }

    /// <summary>Shows the name and icon of one side, in the template part "rallyside".</summary>
    public static void ShowSide(SceneObject parent, string name, string pictureName,
        (string Name, string Icon) nameAndIcon)
    {
        parent.SetText(name, nameAndIcon.Name);
        parent.GetWidget<Picture>(pictureName).Image = nameAndIcon.Icon;
    }

    private static (string, string) GetNameAndIcon(JsonTree lord) => (
        XMapItem.WithAllianceTag(lord.GetString("SgName"), Markup.Escape(lord.GetString("name"))),
        GlobalManager.main_actor!.GetMainActorController().GetHeadSpriteName(lord.GetString("head")));

    private JsonTree GetTargetRow(string table, string key) => ConfigManager.Row(table, Target.GetString(key));
}
