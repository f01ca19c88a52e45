/*
 * Takes a kingdom number from the number pad into the Num label. ValidateNumber looks for it among
 * the kid values of the server list passed to Show, and sets the hint and the search button to
 * match. A valid search closes this screen, then reaches UIEarthWorld.SearchKingdom as a UI event.
 */
namespace Movra.Game;

/// <summary>Asks for the number of a kingdom and turns the globe to that kingdom.</summary>
public class UIEarthSearch : PlayerScreen
{
    private Label m_num => xWidget<Label>("Num");

    /// <param name="msg">The list of kingdoms.</param>
    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("EarthSearchUI", msg);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("NumBtn", () => UINumInput.Show(m_num.Object, answer =>
        {
            SetText("Num", answer.GetString("num"));
            ValidateNumber();
        }));
        OnTap("SearchBtn", () =>
        {
            if (m_num.Text == "")
                ShowMessage("mail_needs_text");
            if (m_num.Text == "" || !ValidateNumber())
                return;
            CloseUI();
            UIMgr.instance.OnEvent(UIEarthWorld.Screen, nameof(UIEarthWorld.SearchKingdom), m_num.Text.AsNumber());
        });
    }

    protected override void Draw()
    {
        // The button starts enabled although the label is empty, so the tap handler has to catch
        // empty text itself.
        m_num.Text = "";
        SetActive("Hint", false);
        xButton("SearchBtn").Enabled = true;
    }

    private bool ValidateNumber()
    {
        var exists = PreviewerEarthManager.GetServerList(Args)
            .Exists(row => row.GetInt("kid") == m_num.Text.AsNumber());
        SetActive("Hint", !exists);
        xButton("SearchBtn").Enabled = exists;
        return exists;
    }
}
