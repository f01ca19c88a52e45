namespace Movra.Game;

/// <summary>A label with a monster's name, in the colour of its quality.</summary>
public sealed class XMonsterNameLabel : XUIBehaviour
{
    public bool showLevel { get; set; }

    /// <summary>The level to show; 0 to use the level in the monster's row.</summary>
    public int level { get; set; }

    /// <summary>The monster's row in the table "monster".</summary>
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
