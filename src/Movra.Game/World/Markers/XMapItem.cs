namespace Movra.Game;

/// <summary>
/// The marker of what stands on a cell. Its child "body" stands on the ground; "plates" lie above everything.
/// </summary>
public abstract class XMapItem : MapPart
{
    /// <summary>What its plate leaves to a name before it reaches that of the next cell.</summary>
    private const float NameRoom = 180;

    private const int NameSize = 18, MinNameSize = 12;

    private static readonly string s_bracket = Markup.Escape("[");

    private List<Widget>? m_body;

    /// <summary>The cell's record.</summary>
    public JsonTree info { get; private set; } = JsonTree.Empty;

    /// <summary>The sprite that is tapped.</summary>
    protected virtual string Target => "castle";

    /// <summary>
    /// How high what is shown reaches, above the cell's middle. Camps have no plates, and a row may be empty.
    /// </summary>
    public float Top => (Child("plates")?.GetComponentsInChildren<Widget>(includeInactive: false) ?? [])
        .Append(Child<Sprite>(Target)).OfType<Widget>().Where(static widget => widget.MainTexture != null)
        .Select(TopOf).DefaultIfEmpty().Max();

    /// <summary>A name behind its alliance's short one.</summary>
    public static string Tagged(string tag, string name) =>
        tag == "" ? name : StringPool.Of($"{s_bracket}{Markup.Escape(tag)}]{name}");

    /// <summary>Shows a record, unless it does already: records are replaced, never changed.</summary>
    public void Take(JsonTree record)
    {
        if (ReferenceEquals(record, info))
            return;
        info = record;
        SetItem(record);
    }

    public override void SetPos(int x, int y)
    {
        base.SetPos(x, y);
        info = JsonTree.Empty;
        foreach (var widget in m_body ??= Child("body")!.GetComponentsInChildren<Widget>())
            widget.Depth = RowDepth(y);
    }

    public abstract void SetItem(JsonTree data);

    /// <summary>The sign and the scaffold of an alliance's building that is put up or pulled down.</summary>
    public void ShowBuildingFx(JsonTree data)
    {
        var state = (FlagState)data.GetInt("info.groupbuildStatus");
        ShowSprite("buildingFlag", state switch
        {
            FlagState.FLAG_STATE_BUILDING => "icon_lianmengjianzhujianzao",
            FlagState.FLAG_STATE_REMOVE => "icon_lianmengjianzhuchaichu",
            _ => null,
        });
        Show("UpgradeBuildingAnim",
            state == FlagState.FLAG_STATE_REMOVE
                || (state == FlagState.FLAG_STATE_BUILDING && data.GetInt("info.memberNum") > 0));
    }

    public void ShowBurnOrDamageFx(JsonTree data)
    {
        var state = (FlagState)data.GetInt("info.groupbuildStatus");
        ShowFire(state == FlagState.FLAG_STATE_FIRE, state == FlagState.FLAG_STATE_DAMAGE);
    }

    protected static bool LiesAhead(int time) => time > TimeMgr.instance.GetTimeStamp();

    protected abstract void OnTap();

    protected override void OnStarted() => Child(Target).SetListener(OnTap);

    protected void ShowTile(MAP_TP type, int id) =>
        ShowSprite(Target, StringPool.Of(MapMgr.instance.GetTileIdByBuildType(type, id)));

    protected void ShowLevel() => Child<Label>("lv").Text = StringPool.Of(info.GetInt("lv"));

    protected void ShowName(string name, string colour)
    {
        (Child<Label>("name").Text, Child<Label>("name").Color) = (name, XColorTable.BBCodeToColor(colour));
        FitName();
    }

    /// <summary>Writes a long name smaller.</summary>
    protected void FitName()
    {
        var label = Child<Label>("name");
        label.FontSize = NameSize;
        var size = NameSize * NameRoom / Math.Max(1, label.Measure(label.Text));
        label.FontSize = Math.Clamp((int)size, MinNameSize, NameSize);
    }

    /// <summary>The name of something that an alliance has built.</summary>
    protected void ShowBuildingName(string name, bool isFoe) => ShowName(
        Tagged(info.GetString("createGSName"), name),
        isFoe ? MapColours.FoeSite : IsOwnAlliance(info.GetString("createGid"))
            ? MapColours.AlliedSite
            : MapColours.Other);

    protected void ShowFire(bool burns, bool smokes)
    {
        if (Show("Fire", burns || smokes))
            Animate("Fire", burns ? "fire_" : "smoke_");
    }

    protected void ShowCountry(string code) =>
        ShowSprite("nationalFlag", code == "" ? null : StringPool.Of($"flag_{code}"));

    private float TopOf(Widget widget)
    {
        widget.UpdateLayout();
        var (area, cutOff) = (widget.LocalRect, 0f);
        if (widget is Sprite { Shown: { } picture })
            cutOff = area.Height * picture.PaddingTop / (picture.PaddingTop + picture.Height + picture.PaddingBottom);
        return Transform.InverseTransformPoint(widget.Transform.TransformPoint(new Vector3(0, area.Top - cutOff, 0))).Y;
    }
}
