namespace Movra.Game;

/// <summary>Shows a hero's figure with quality, stars, level and power. The template is "heropreviewer".</summary>
public class XHeroPreviewer : XUIBehaviour
{
    private static readonly Color s_captainColor = XColorTable.BBCodeToColor("459EB4");

    private JsonTree? m_hero;

    public XModelPreviewer modelPreviewer => field ??= xWidget<XModelPreviewer>("view");

    public Label? heroLevel => field ??= FindWidget<Label>("hero_level");

    public bool show_level { get; set; } = true;

    public bool show_captain { get; set; }

    /// <summary>The mount of a hero whose type is "master".</summary>
    public string ride { get; set; } = "";

    /// <summary>This widget doesn't use titleCp, captainCp or battleSkill. Other code can store values there.</summary>
    [NotInTemplate]
    public JsonTree? titleCp { get; set; }

    [NotInTemplate]
    public JsonTree? captainCp { get; set; }

    [NotInTemplate]
    public JsonTree? battleSkill { get; set; }

    /// <summary>The hero to show. Setting it also makes the figure ignore touches.</summary>
    [NotInTemplate]
    public JsonTree? hero
    {
        get => m_hero;
        set
        {
            modelPreviewer.Object.GetOrAddComponent<TouchArea>().Enabled = false;
            editTeamHero = value;
        }
    }

    /// <summary>
    /// The hero to show. Unlike <see cref="hero"/>, setting it doesn't change whether the figure reacts to touches.
    /// </summary>
    [NotInTemplate]
    public JsonTree? editTeamHero
    {
        get => m_hero;
        set
        {
            m_hero = value;
            if (value is not null)
                Redraw(value);
        }
    }

    public void SetPower(int power) => xLabel("hero_power").Text = $"{power:N0}";

    private void Redraw(JsonTree shown)
    {
        (modelPreviewer.fxID, modelPreviewer.StandPosY) = ("", -1.3f);
        modelPreviewer.PreviewModel(shown.GetString("res_path"), 1, shown.GetString("type") == "master" ? ride : "");
        var quality = HeroController.GetShownQuality(shown);
        FindWidget<Label>("hero_quality")?.Text = HeroController.QualityToName(quality, shown.GetInt("sub_quality"));
        FindWidget<Label>("hero_quality")?.Color = XColorTable.QualityToColor(quality);
        FindWidget<XList>("stars")?.Resize(HeroController.GetHeroStar(shown));
        var captainText = show_captain ? $"({Localization.Get("s_captain")})" : "";
        heroLevel?.Text = show_level ? $"Lv.{shown.GetString("level")}{captainText}" : "";
        heroLevel?.Color = show_level && show_captain ? s_captainColor : Color.White;
    }
}
