/*
 * Keeps the selected special kind in m_type and combines it with the selected quality tab to
 * decide which pieces are listed. OnShow settles both before the base class draws, because Draw
 * reads them. After that, tapping a kind or changing the quality tab goes through OnFilterChanged,
 * which draws again and scrolls back to the top.
 */
namespace Movra.Game;

/// <summary>Lists the equipment of one special kind, by quality.</summary>
public class UIForgeAllSpecialEquip : ForgeScreen
{
    private int m_type;

    /// <param name="type">The kind of equipment; 0 for the first special kind.</param>
    public static void Show(int type)
    {
        if (Equipment.CheckForge(true))
            Open("ForgeAllSpecialEquipUI", "type", type);
    }

    public override void OnShow(XEvent e)
    {
        m_type = e.ps.GetInt("type") is not 0 and var kind
            ? kind
            : Equipment.ShowInB22SpecialKinds.FirstOrDefault((int)EquipController.ELordEquipKind.XXXSpecial);
        xWidget<UIToggleEx>("QualityToggle").SetListener(OnFilterChanged).SetTab("1", false);
        base.OnShow(e);
    }

    protected override void Draw()
    {
        List("spacilList").Fill(Equipment.ShowInB22SpecialKinds, (cell, kind) =>
        {
            var row = ConfigManager.Row("lord_eq", $"{kind}");
            cell.SetTextKey("name", row.GetString("key"));
            cell.SetSprite("bg", row.GetString("bg"));
            cell.SetSprite("icon", row.GetString("icon"));
            cell.SetActive("selected", kind == m_type);
            cell.SetGuidePoint(HasKindRedPoint(kind));
            cell.SetListener(() =>
            {
                m_type = kind;
                OnFilterChanged();
            });
        });
        // The second argument narrows the configured pieces of this kind to the quality of the
        // selected tab.
        ShowPieces(Equipment.GetAllLordEquipInCfg((EquipController.ELordEquipKind)m_type,
            piece => piece.Quality == GetSelectedTab("QualityToggle"))
            .Values);
        // Upgrade badges are looked up by the quality that is upgraded from, for each site. With
        // kind 5, tab 3 checks "B22.can_advance.ktq.5.1.2" and the same key for the other sites.
        foreach (var quality in Enumerable.Range(1, EquipController.QualityCount))
        {
            xSubObject($"QualityToggle/{quality}").SetGuidePoint(quality == 1
                ? HasRedPoint($"B22.can_forge.kt.{m_type}")
                : HasRedPoint(Enumerable.Range(1, EquipController.SiteCount)
                    .Select(site => $"B22.can_advance.ktq.{m_type}.{site}.{quality - 1}")));
        }
    }
}
