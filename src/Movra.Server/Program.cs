Console.WriteLine("Movra.Server");
