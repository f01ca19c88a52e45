namespace Movra.Game;

/// <summary>A card with a hero's figure, name, title, quality and stars. The template is "heroview".</summary>
public class XHeroView : XUIBehaviour
{
    private JsonTree? m_hero;

    public XModelPreviewer modelPreviewer => field ??= xWidget<XModelPreviewer>("View");

    public SceneObject? awakLbl => field ??= FindChild("awak");

    /// <summary>This card doesn't use title or battleSkill. Other code can store values there.</summary>
    public string title { get; set; } = "";

    [NotInTemplate]
    public JsonTree? battleSkill { get; set; }

    /// <summary>The hero to show. Setting it lets the player turn the figure.</summary>
    [NotInTemplate]
    public JsonTree? hero
    {
        get => m_hero;
        set => Redraw(value, canTurn: true);
    }

    /// <summary>The hero to show. Setting it prevents the player from turning the figure.</summary>
    [NotInTemplate]
    public JsonTree? awakHero
    {
        get => m_hero;
        set => Redraw(value, canTurn: false);
    }

    /// <summary>Shows a text at the top of the card.</summary>
    public void SetAwakeLbl(string textKey)
    {
        if (textKey.Length > 0)
            ShowText(awakLbl, textKey);
    }

    /// <summary>Shows a text in the middle of the card.</summary>
    public void SetState(string textKey) => ShowText(FindChild("state"), textKey);

    /// <summary>Shows the hero as a black silhouette marked as unknown, or normally again.</summary>
    public void SetGray(bool isUnknown) => Darken(isUnknown, isUnknown: isUnknown);

    /// <summary>Shows the figure as a black silhouette, or normally again. The name stays visible.</summary>
    public void SetAwakGray(bool isDark) => Darken(isDark, isUnknown: false);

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
