namespace Movra.Game;

/// <summary>
/// Base of the markers that show what stands on a cell. The child "body" is drawn on the ground, and the child "plates"
/// above everything else.
/// </summary>
public abstract class XMapItem : MapPart
{
    /// <summary>The width of the longest name that fits without covering the name plate of the next cell.</summary>
    private const float MaxNameWidth = 180;

    private const int NameSize = 18, MinNameSize = 12;

    private static readonly string s_bracket = Markup.Escape("[");

    private List<Widget>? m_body;

    /// <summary>The record of the marker's cell.</summary>
    public JsonTree info { get; private set; } = JsonTree.Empty;

    /// <summary>The name of the sprite that responds to taps.</summary>
    protected virtual string TapTarget => "castle";

    /// <summary>How far the marker reaches above the centre of its cell, including its name plate.</summary>
    public float Top => (Child("plates")?.GetComponentsInChildren<Widget>(includeInactive: false) ?? [])
        .Append(Child<Sprite>(TapTarget)).OfType<Widget>().Where(static widget => widget.MainTexture != null)
        .Select(GetTop).DefaultIfEmpty().Max();

    /// <summary>Returns a name with its alliance's tag in front.</summary>
    public static string WithAllianceTag(string tag, string name) =>
        tag == "" ? name : StringPool.Get($"{s_bracket}{Markup.Escape(tag)}]{name}");

    /// <summary>
    /// Shows a cell's record if it isn't shown yet. Records are replaced, never changed, so comparing references is
    /// enough.
    /// </summary>
    public void ShowRecord(JsonTree record)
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

    /// <summary>
    /// Shows an icon and scaffolding while an alliance's building is being built or demolished. A construction site
    /// without members has no scaffolding.
    /// </summary>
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

    protected static bool IsInFuture(int time) => time > TimeMgr.instance.GetTimeStamp();

    protected abstract void OnTap();

    protected override void OnStarted() => Child(TapTarget).SetListener(OnTap);

    protected void ShowTile(MAP_TP type, int id) =>
        ShowSprite(TapTarget, StringPool.Get(MapMgr.instance.GetTileIdByBuildType(type, id)));

    protected void ShowLevel() => Child<Label>("lv").Text = StringPool.Get(info.GetInt("lv"));

    protected void ShowName(string name, string colour)
    {
        (Child<Label>("name").Text, Child<Label>("name").Color) = (name, XColorTable.BBCodeToColor(colour));
        FitName();
    }

    /// <summary>Reduces the font size of a name that is too long.</summary>
    protected void FitName()
    {
        var label = Child<Label>("name");
        label.FontSize = NameSize;
        var size = NameSize * MaxNameWidth / Math.Max(1, label.Measure(label.Text));
        label.FontSize = Math.Clamp((int)size, MinNameSize, NameSize);
    }

    /// <summary>Shows the name of an alliance's building, in the colour of its side.</summary>
    protected void ShowBuildingName(string name, bool isFoe) => ShowName(
        WithAllianceTag(info.GetString("createGSName"), name),
        isFoe ? MapColors.FoeSite : IsOwnAlliance(info.GetString("createGid"))
            ? MapColors.AlliedSite
            : MapColors.Other);

    protected void ShowFire(bool burns, bool smokes)
    {
        if (Show("Fire", burns || smokes))
            Animate("Fire", burns ? "fire_" : "smoke_");
    }

    protected void ShowCountry(string code) =>
        ShowSprite("nationalFlag", code == "" ? null : StringPool.Get($"flag_{code}"));

    private float GetTop(Widget widget)
    {
        widget.UpdateLayout();
        var (area, cutOff) = (widget.LocalRect, 0f);
        if (widget is Sprite { ResolvedSprite: { } picture })
            cutOff = area.Height * picture.PaddingTop / (picture.PaddingTop + picture.Height + picture.PaddingBottom);
        return Transform.InverseTransformPoint(widget.Transform.TransformPoint(new Vector3(0, area.Top - cutOff, 0))).Y;
    }
}
