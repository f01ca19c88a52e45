/*
 * Fills a list with the flag codes from a config table and keeps the tapped one in a field, which
 * restarts from the lord's current country on each show. The button sends that field, and the
 * screen closes in the callback.
 */
namespace Movra.Game;

/// <summary>Lets the player select the lord's national flag.</summary>
public class UIChangeFlag : LordScreen
{
    private string m_selected_id = "";

    public static void Show() => Open("ChangeFlagUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetSelected(Lord.CountryCode);
        ScrollToStart("xlist");
    }

    public void SetSelected(string flag_id)
    {
        m_selected_id = flag_id;
        // Refilling redraws every cell, which also clears the previous flag's mark.
        List("xlist").Fill(ConfigManager.Table("national_flag").Values.Select(static code => $"{code}"), (cell, code) =>
        {
            cell.SetSprite("flag", "flag_" + code);
            cell.SetText("name", code);
            cell.SetActive("selected", code == flag_id);
            cell.SetListener(() => SetSelected(code));
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("button", () => Lord.ChangeCountryCode(m_selected_id, _ => CloseUI()));
    }
}
