namespace Movra.Game;

/// <summary>
/// Shows the nine positions of one side with their units. The object of each position is named after the number of its
/// cell.
/// </summary>
public sealed class XFormationView : XUIBehaviour
{
    private static readonly Vector3 s_rotation = new(0, 90, 0);

    /// <summary>Whether this is the player's side. Its empty positions stay visible.</summary>
    public bool isOwn { get; set; }

    public SceneObject CellAt(int position) =>
        Object.Need(FormationController.TeamPos[position].ToString(CultureInfo.InvariantCulture));

    /// <summary>Returns the position of a cell's object; -1 for any other object.</summary>
    public int PositionOf(SceneObject? cell) =>
        Enumerable.Range(0, FormationController.TeamPos.Count).FirstOrDefault(position => CellAt(position) == cell, -1);

    /// <summary>Assigns a position to each member without one, and shows all members.</summary>
    public void Show(List<HeroInfo> members, float scale, Action<JsonTree>? onTap = null)
    {
        FormationController.Layout(
            members,
            new FormationController.FormationJsontreePos[FormationController.FORMATION_LENGTH, FormationController.Columns]);
        for (var position = 0; position < FormationController.TeamPos.Count; position++)
        {
            var cell = CellAt(position);
            var unit = members.Find(member => member.heroPos == position)?.hero;
            cell.SetActive(isOwn || unit is not null);
            cell.SetListener(unit is null || onTap is null ? null : () => onTap(unit));
            cell.GetComponent<XDragItem>()?.Enabled = unit is not null;
            cell.Need("info").SetActive(unit is not null);
            cell.Need("previewer").SetActive(unit is not null);
            if (isOwn)
                cell.GetWidget<Sprite>("bg")
                    .SetSpriteName($"hero_bottom_{Math.Clamp(unit?.GetInt("quality") ?? 0, 0, 6)}");
            if (unit is not null)
                ShowUnit(cell, unit, scale, isOwn ? "preview_formation" : "preview_formation_enemy");
        }
    }

    public static void ShowUnit(SceneObject cell, JsonTree unit, float scale, string stage)
    {
        var level =
            ((int[])[unit.GetInt("level_show"), unit.GetInt("monster_lv"), unit.GetInt("lv"), unit.GetInt("level")])
                .FirstOrDefault(static known => known > 0);
        cell.GetWidget<Label>("level").Text = $"Lv.{level}";
        cell.GetWidget<Sprite>("talent").SetSpriteName(
            unit.GetInt("hero_type") switch { 1 => "image_wuli", 2 => "image_zhili", 3 => "image_mingjie",
            _ => "null" });
        cell.GetWidget<XModelPreviewer>("previewer").PreviewModel(
            unit.GetString("res_path"), scale, s_rotation, unit.GetString("ride_path"), stage);
    }
}
