namespace Movra.Game;

/// <summary>A hero's figure with his quality, stars, level and power. Its kit part is "heropreviewer".</summary>
public class XHeroPreviewer : XUIBehaviour
{
    private static readonly Color s_captainColor = XColorTable.BBCodeToColor("459EB4");

    private JsonTree? m_hero;

    public XModelPreviewer modelPreviewer => field ??= xWidget<XModelPreviewer>("view");

    public Label? heroLevel => field ??= FindWidget<Label>("hero_level");

    public bool show_level { get; set; } = true;

    public bool show_captain { get; set; }

    /// <summary>The mount of a hero of the type "master".</summary>
    public string ride { get; set; } = "";

    /// <summary>These three are only kept for the screen.</summary>
    [NotInTemplate]
    public JsonTree? titleCp { get; set; }

    [NotInTemplate]
    public JsonTree? captainCp { get; set; }

    [NotInTemplate]
    public JsonTree? battleSkill { get; set; }

    /// <summary>Shows a hero whose figure can't be touched.</summary>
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

    /// <summary>Shows a hero and leaves his figure as touchable as it is.</summary>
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
        var rank = show_captain ? $"({Localization.Get("s_captain")})" : "";
        heroLevel?.Text = show_level ? $"Lv.{shown.GetString("level")}{rank}" : "";
        heroLevel?.Color = show_level && show_captain ? s_captainColor : Color.White;
    }
}
