namespace Movra.Game;

/// <summary>Lets a returning guest continue as a guest or register an account.</summary>
public class UIPelmoBindLogin : AccountForm
{
    protected override void OnStart()
    {
        base.OnStart();
        // Use the separately stored guest account. In the current account, the guest's name may be combined with
        // another account's password if the game was killed while saving.
        xButton("Login").SetListener(JpxLoginMgr.instance.LoginAsGuest);
        xButton("Register").SetListener(() =>
        {
            if (CheckFilled())
                JpxLoginMgr.instance.JpxRequestRegister(Username, Password, "jpx");
        });
    }
}
