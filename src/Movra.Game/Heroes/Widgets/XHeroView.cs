namespace Movra.Game;

/// <summary>A card with a hero's figure, name, title, quality and stars. The kit part is "heroview".</summary>
public class XHeroView : XUIBehaviour
{
    private JsonTree? m_hero;

    public XModelPreviewer modelPreviewer => field ??= xWidget<XModelPreviewer>("View");

    public SceneObject? awakLbl => field ??= FindChild("awak");

    /// <summary>Stored for the screen, like battleSkill. This widget doesn't use these values.</summary>
    public string title { get; set; } = "";

    [NotInTemplate]
    public JsonTree? battleSkill { get; set; }

    /// <summary>Shows a hero whose figure the player can turn.</summary>
    [NotInTemplate]
    public JsonTree? hero
    {
        get => m_hero;
        set => Redraw(value, canTurn: true);
    }

    [NotInTemplate]
    public JsonTree? awakHero
    {
        get => m_hero;
        set => Redraw(value, canTurn: false);
    }

    public void SetAwakeLbl(string str)
    {
        if (str.Length > 0)
            ShowText(awakLbl, str);
    }

    public void SetState(string str) => ShowText(FindChild("state"), str);

    /// <summary>Shows the hero as a black silhouette, for heroes that are still unknown.</summary>
    public void SetGray(bool b) => Darken(b, isUnknown: b);

    public void SetAwakGray(bool b) => Darken(b, isUnknown: false);

    private static void ShowText(SceneObject? holder, string key)
    {
        holder?.SetActive(true);
        holder?.GetComponentInChildren<Label>().SetTextKey(key);
    }

    private void Darken(bool isDark, bool isUnknown)
    {
        modelPreviewer.Color = isDark ? Color.Black : Color.White;
        FindChild("unknown")?.SetActive(isUnknown);
        FindChild("value")?.SetActive(!isUnknown);
    }

    private void Redraw(JsonTree? shown, bool canTurn)
    {
        m_hero = shown;
        if (shown is null)
            return;
        var color = XColorTable.QualityToColor(shown.GetInt("quality"));
        xLabel("HeroName").SetTextKey(shown.GetString("name2"));
        FindWidget<Label>("HeroName")?.Color = color;
        xLabel("HeroTitle").SetTextKey(shown.GetString("name"));
        FindWidget<Label>("HeroQuality")
            ?.Text = HeroController.QualityToName(HeroController.GetShownQuality(shown), shown.GetInt("sub_quality"));
        FindWidget<Label>("HeroQuality")?.Color = color;
        (modelPreviewer.prefixAnimName, modelPreviewer.fxID) = ("Win", "");
        modelPreviewer.PreviewModel(shown.GetString("res_path"), 1, "");
        modelPreviewer.Object.GetOrAddComponent<TouchArea>().Enabled = canTurn;
        FindWidget<XList>("Star")?.Resize(HeroController.GetHeroStar(shown));
    }
}
