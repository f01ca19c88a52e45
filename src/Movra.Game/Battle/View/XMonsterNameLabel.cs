namespace Movra.Game;

/// <summary>A monster's name in the colour of its quality.</summary>
public sealed class XMonsterNameLabel : XUIBehaviour
{
    public bool showLevel { get; set; }

    /// <summary>0 takes the level of the row.</summary>
    public int level { get; set; }

    /// <summary>A row of the table "monster".</summary>
    [NotInTemplate]
    public JsonTree? monster
    {
        get;
        set
        {
            field = value;
            UpdateUI();
        }
    }

    public Label? label => field ??= Object.GetComponent<Label>();

    public void UpdateUI()
    {
        if (monster is null || label == null)
            return;
        if (showLevel && level == 0)
            level = monster.GetInt("level");
        label.Text = Localization.Get(monster.GetString("name")) + (showLevel ? $" (Lv.{level})" : "");
        label.Color = XColorTable.MonsterQualityToColor(monster.GetInt("quality_level_show"));
    }
}
