Console.WriteLine("Movra");
